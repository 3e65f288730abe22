import { useTranslation } from "react-i18next";
import { StyleSheet, View } from "react-native";

import { useLoad } from "@/ui/hooks";
import { LoadingOrError } from "@/ui/LoadingOrError";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";

import { type OpenLibrarySearchResult, searchBooks } from "./openLibrary";
import { OpenLibraryBooks } from "./OpenLibraryBooks";

interface MoreFromOpenLibraryProps {
  query: string;
  /** Whether the page shows the book already, as one of the catalog's. */
  isListed: (book: OpenLibrarySearchResult) => boolean;
  emptyText: string;
}

/** Under the catalog's books of a page: what else Open Library has. */
export function MoreFromOpenLibrary({ query, isListed, emptyText }: MoreFromOpenLibraryProps) {
  const { t } = useTranslation();
  const { data: found, error, reload } = useLoad(() => searchBooks(query), [query]);
  const books = found?.filter((book) => !isListed(book));

  return (
    <View style={styles.section}>
      <SectionHeading>{t("discover.tag.openLibrary")}</SectionHeading>
      {!found && (
        <LoadingOrError error={error && t("discover.searchFailed")} onRetry={() => void reload()} />
      )}
      {books?.length === 0 && <ThemedText themeColor="textSecondary">{emptyText}</ThemedText>}
      {books && <OpenLibraryBooks books={books} />}
    </View>
  );
}

export function SectionHeading({ children }: { children: string }) {
  return (
    <ThemedText type="smallBold" themeColor="accent" role="heading" aria-level={2}>
      {children}
    </ThemedText>
  );
}

const styles = StyleSheet.create({
  section: { gap: Spacing.three },
});
