import { StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { BookSearchRow } from "@/catalog/BookSearchRow";
import { IsbndbSearch } from "@/catalog/IsbndbSearch";
import { OpenLibraryBooks } from "@/catalog/OpenLibraryBooks";
import {
  getShelfLabel,
  getShelfStates,
  getShelfStatesForWorks,
  toCatalogWorkId,
} from "@/library/shelfStates";
import { openBookPage } from "@/navigation/navigation";
import { ErrorText } from "@/ui/ErrorText";
import { useLoad } from "@/ui/hooks";
import { LoadingIndicator } from "@/ui/LoadingIndicator";
import { LoadingOrError } from "@/ui/LoadingOrError";
import { PoliteNote } from "@/ui/PoliteNote";
import { SectionHeading } from "@/ui/SectionHeading";
import { Spacing } from "@/ui/theme";

import { type BookSearchResult, useBookSearch } from "./useBookSearch";

interface BookSearchResultsProps {
  /** Without spaces at its ends. */
  query: string;
  isGuest: boolean;
}

/** What a query finds: the catalog's books, then Open Library's, then a way to what neither has. */
export function BookSearchResults({ query, isGuest }: BookSearchResultsProps) {
  const { t } = useTranslation();
  const { result, retry } = useBookSearch(query);
  const shelves = useShelves(isGuest ? null : result);
  const isCurrent = result?.query === query;
  const { catalog, openLibrary, hasCatalogFailed, isOpenLibraryDown } = result ?? {};
  const hasFailed = hasCatalogFailed && openLibrary?.length === 0;
  const hasCatalogBooks = Boolean(catalog?.length);

  if (!query) return null;
  return (
    <View style={styles.results}>
      {!isCurrent && <LoadingIndicator />}
      {isCurrent && hasFailed && (
        <LoadingOrError error={t("discover.searchFailed")} onRetry={retry} />
      )}
      {hasCatalogBooks && <SectionHeading>{t("discover.tag.quillmere")}</SectionHeading>}
      {catalog?.map((book) => (
        <BookSearchRow
          key={book.workId}
          book={book}
          isOpening={false}
          shelfLabel={getShelfLabel(shelves.ofCatalog?.get(book.workId))}
          onPress={() => openBookPage(book.workId)}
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
            getShelfLabel(shelves.ofOpenLibrary?.get(toCatalogWorkId(book.openLibraryWorkId)))
          }
        />
      )}
      <PoliteNote type="default" themeColor="textSecondary">
        {catalog?.length === 0 && openLibrary?.length === 0 && !hasFailed
          ? t("discover.noBooks")
          : null}
      </PoliteNote>

      {!isGuest && (
        <IsbndbSearch query={query} outcome={isCurrent ? result : null} BookRow={BookSearchRow} />
      )}
    </View>
  );
}

/** Where the found books stand in the reader's library. Without it they just have no labels. */
function useShelves(result: BookSearchResult | null) {
  const workIds = result?.catalog?.map((book) => book.workId) ?? [];
  const keys = result?.openLibrary?.map((book) => book.openLibraryWorkId) ?? [];
  const ofCatalog = useLoad(() => getShelfStatesForWorks(workIds), [], { refresh: workIds.join() });
  const ofOpenLibrary = useLoad(() => getShelfStates(keys), [], { refresh: keys.join() });
  return { ofCatalog: ofCatalog.data, ofOpenLibrary: ofOpenLibrary.data };
}

const styles = StyleSheet.create({
  results: { gap: Spacing.three },
});
