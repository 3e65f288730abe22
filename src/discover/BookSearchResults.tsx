import { useTranslation } from "react-i18next";
import { StyleSheet, View } from "react-native";

import { BookSearchRow } from "@/catalog/BookSearchRow";
import { IsbndbSearch } from "@/catalog/IsbndbSearch";
import { SectionHeading } from "@/catalog/MoreFromOpenLibrary";
import { OpenLibraryBooks } from "@/catalog/OpenLibraryBooks";
import { getShelfLabel, toCatalogWorkId } from "@/library/shelfStates";
import { openPage } from "@/shell/navigation";
import { ErrorText } from "@/ui/ErrorText";
import { LoadingIndicator } from "@/ui/LoadingIndicator";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";

import { useBookSearch } from "./useBookSearch";

interface BookSearchResultsProps {
  /** Without spaces at its ends. */
  query: string;
  isGuest: boolean;
}

/** What a query finds: the catalog's books, then Open Library's, then a way to what neither has. */
export function BookSearchResults({ query, isGuest }: BookSearchResultsProps) {
  const { t } = useTranslation();
  const result = useBookSearch(query, isGuest);
  const isCurrent = result?.query === query;
  const { catalog, openLibrary, hasCatalogFailed, isOpenLibraryDown, shelfStates } = result ?? {};
  const hasFailed = hasCatalogFailed && isOpenLibraryDown;
  const hasCatalogBooks = Boolean(catalog?.length);

  if (!query) return null;
  return (
    <View style={styles.results}>
      {!isCurrent && <LoadingIndicator />}
      {isCurrent && hasFailed && <ErrorText message={t("discover.searchFailed")} />}
      {hasCatalogBooks && <SectionHeading>{t("discover.tag.quillmere")}</SectionHeading>}
      {catalog?.map((book) => (
        <BookSearchRow
          key={book.workId}
          book={book}
          isOpening={false}
          shelfLabel={getShelfLabel(shelfStates?.get(book.workId))}
          onPress={() => openPage({ pathname: "/book/[workId]", params: { workId: book.workId } })}
        />
      ))}

      {hasCatalogBooks && (openLibrary?.length !== 0 || isOpenLibraryDown) && (
        <SectionHeading>{t("discover.tag.openLibrary")}</SectionHeading>
      )}
      {isCurrent && !openLibrary && (
        <LoadingIndicator aria-label={t("discover.searchingOpenLibrary")} />
      )}
      {isOpenLibraryDown && !hasFailed && <ErrorText message={t("discover.openLibraryFailed")} />}
      {openLibrary && (
        <OpenLibraryBooks
          books={openLibrary}
          getLabel={(book) =>
            getShelfLabel(shelfStates?.get(toCatalogWorkId(book.openLibraryWorkId)))
          }
        />
      )}
      {catalog?.length === 0 && openLibrary?.length === 0 && !hasFailed && (
        <ThemedText themeColor="textSecondary">{t("discover.noBooks")}</ThemedText>
      )}

      {!isGuest && isCurrent && (
        <IsbndbSearch query={query} outcome={result} BookRow={BookSearchRow} />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  results: { gap: Spacing.three },
});
