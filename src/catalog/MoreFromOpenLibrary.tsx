import { StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { LoadingOrError } from "@/ui/LoadingOrError";
import { SectionHeading } from "@/ui/SectionHeading";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";

import type { OpenLibrarySearchResult } from "./openLibrary";
import { OpenLibraryBooks } from "./OpenLibraryBooks";
import type { useOpenLibrarySearch } from "./useOpenLibrarySearch";

interface MoreFromOpenLibraryProps {
  search: ReturnType<typeof useOpenLibrarySearch>;
  /** Whether the page shows the book already, as one of the catalog's. */
  isListed: (book: OpenLibrarySearchResult) => boolean;
  emptyText: string;
}

/** Under the catalog's books of a page: what else Open Library has. */
export function MoreFromOpenLibrary({ search, isListed, emptyText }: MoreFromOpenLibraryProps) {
  const { t } = useTranslation();
  const books = search.books?.filter((book) => !isListed(book));

  return (
    <View style={styles.section}>
      <SectionHeading>{t("discover.tag.openLibrary")}</SectionHeading>
      {!books && (
        <LoadingOrError
          error={search.hasFailed ? t("discover.searchFailed") : null}
          onRetry={search.retry}
        />
      )}
      {books?.length === 0 && <ThemedText themeColor="textSecondary">{emptyText}</ThemedText>}
      {books && <OpenLibraryBooks books={books} />}
    </View>
  );
}

const styles = StyleSheet.create({
  section: { gap: Spacing.three },
});
