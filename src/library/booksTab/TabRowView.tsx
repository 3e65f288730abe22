import { memo } from "react";
import { StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { Spacing } from "@/ui/theme";

import { FilledShelf } from "../bookcase/FilledShelf";
import { NamedShelf } from "../bookcase/NamedShelf";
import type { ShelfOffsets } from "../bookcase/ScrollShelf";
import type { PageCounts } from "../bookcase/usePageCounts";
import { listNamesFor } from "../bookListRules";
import type { BookList } from "../bookLists";
import type { LibraryBook } from "../books";
import { LibraryGridItem } from "../LibraryGridItem";
import { BookListRow } from "../lists/BookListRow";
import type { LibraryPlace } from "../places";
import type { LibraryCounts } from "../shelves";
import type { LibraryGridLayout } from "../useLibraryGridLayout";
import type { BulkSelection } from "./bulkRules";
import { RowHeading } from "./RowHeading";
import type { useBookTexts } from "./useBookTexts";
import type { TabRow } from "./useTabRows";

interface TabRowViewProps {
  row: TabRow;
  /** How covers stand; null where books are lines of text. */
  covers: LibraryGridLayout | null;
  texts: ReturnType<typeof useBookTexts>;
  counts: LibraryCounts | undefined;
  favoriteIds: ReadonlySet<string>;
  pageCounts: PageCounts;
  shelfOffsets: ShelfOffsets;
  /** The reader's lists without the one that is shown. */
  otherLists: readonly BookList[];
  /** The books of a list show their place on it. */
  hasNumbers: boolean;
  /** Null while none are being selected. */
  selection: BulkSelection | null;
  onOpen: (book: LibraryBook) => void;
  onLongPress: (book: LibraryBook) => void;
  onToggle: (book: LibraryBook) => void;
  onShowPlace: (place: LibraryPlace, listId?: string) => void;
}

// Remembered, since the list asks for all its rows again at each step of a scroll.
export const TabRowView = memo(function TabRowView({ row, ...view }: TabRowViewProps) {
  const { t } = useTranslation();
  const { covers, texts, favoriteIds, selection, onOpen, onLongPress, onToggle } = view;

  switch (row.kind) {
    case "heading":
    case "group":
      return <RowHeading row={row} isAboveCovers={covers !== null} />;

    case "shelf":
    case "namedShelf": {
      const spines = {
        pageCounts: view.pageCounts,
        favoriteIds,
        labelOf: (book: LibraryBook) => texts.labelOf(book, favoriteIds.has(book.workId)),
        onOpenBook: onOpen,
        onLongPressBook: onLongPress,
      };
      return (
        <View style={styles.shelf}>
          {row.kind === "shelf" ? (
            <FilledShelf books={row.books} {...spines} />
          ) : (
            <NamedShelf
              shelf={row.shelf}
              counts={view.counts}
              progressOf={texts.progressOf}
              describeReading={texts.describeReading}
              offsets={view.shelfOffsets}
              onShowPlace={view.onShowPlace}
              {...spines}
            />
          )}
        </View>
      );
    }

    case "books":
      if (covers) {
        return (
          <View style={[styles.covers, { gap: covers.gap, paddingBottom: covers.gap }]}>
            {row.books.map((book) => {
              const progress = texts.progressOf(book);
              const { caption, detail, readingWith } = texts.describeBook(book);
              return (
                <LibraryGridItem
                  key={book.workId}
                  book={book}
                  width={covers.coverWidth}
                  isCompact
                  caption={caption}
                  detail={readingWith ?? detail}
                  progressPercent={progress?.percent}
                  progressLabel={progress?.label}
                  isFavorite={favoriteIds.has(book.workId)}
                  isSelecting={selection !== null}
                  isSelected={selection?.has(book.workId)}
                  onOpen={onOpen}
                  onLongPress={onLongPress}
                  onToggleSelected={onToggle}
                />
              );
            })}
          </View>
        );
      }
      return row.books.map((book) => {
        const listNames = listNamesFor(book.workId, view.otherLists);
        return (
          <BookListRow
            key={book.workId}
            book={book}
            {...texts.describeBook(book)}
            isFavorite={favoriteIds.has(book.workId)}
            number={view.hasNumbers && "listPosition" in book ? Number(book.listPosition) : null}
            onLists={
              listNames.length > 0
                ? t("library.lists.onLists", { lists: listNames.join(", ") })
                : null
            }
            isSelecting={selection !== null}
            isSelected={selection?.has(book.workId)}
            onOpen={onOpen}
            onToggle={onToggle}
            onLongPress={onLongPress}
          />
        );
      });
  }
});

const styles = StyleSheet.create({
  covers: { flexDirection: "row" },
  shelf: { paddingBottom: Spacing.four },
});
