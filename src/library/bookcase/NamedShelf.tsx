import { useTranslation } from "@/backend/i18n";
import { useFormatLocale } from "@/ui/formatLocale";

import type { LibraryBook } from "../books";
import { LibraryGridItem } from "../LibraryGridItem";
import type { LibraryPlace } from "../places";
import type { LibraryCounts } from "../shelves";
import { ScrollShelf, type ShelfOffsets } from "./ScrollShelf";
import { ShelfSpines, type SpineProps } from "./ShelfSpines";
import { SHELF_BOOK_LIMIT, SHELF_COVER_WIDTH } from "./spineRules";
import type { BookcaseShelf } from "./useBookcase";

interface NamedShelfProps extends SpineProps {
  shelf: BookcaseShelf;
  counts: LibraryCounts | undefined;
  progressOf: (book: LibraryBook) => { percent: number; label: string } | null;
  describeReading: (book: LibraryBook) => string;
  offsets: ShelfOffsets;
  onShowPlace: (place: LibraryPlace, listId?: string) => void;
}

/** A shelf in the bookcase of all books. What is being read lies with its cover up. */
export function NamedShelf({
  shelf,
  counts,
  progressOf,
  describeReading,
  offsets,
  onShowPlace,
  ...spines
}: NamedShelfProps) {
  const { t } = useTranslation();
  const locale = useFormatLocale();
  const { place, list, books } = shelf;
  const count = list ? list.bookCount : (counts?.[place] ?? books.length);

  return (
    <ScrollShelf
      name={list ? list.name : t(`library.bookcase.shelves.${place}`)}
      count={count.toLocaleString(locale)}
      hasMore={count > Math.min(books.length, SHELF_BOOK_LIMIT)}
      onOpen={() => (list ? onShowPlace("list", list.id) : onShowPlace(place))}
      startsAt={offsets.get(shelf.key)}
      onScrollTo={(offset) => offsets.set(shelf.key, offset)}
      isCovers={place === "reading"}
    >
      {place === "reading" ? (
        books.slice(0, SHELF_BOOK_LIMIT).map((book) => {
          const progress = progressOf(book);
          return (
            <LibraryGridItem
              key={book.workId}
              book={book}
              width={SHELF_COVER_WIDTH}
              isCompact
              caption={describeReading(book)}
              progressPercent={progress?.percent}
              progressLabel={progress?.label}
              isFavorite={spines.favoriteIds.has(book.workId)}
              onOpen={spines.onOpenBook}
              onLongPress={spines.onLongPressBook}
            />
          );
        })
      ) : (
        <ShelfSpines books={books} {...spines} />
      )}
    </ScrollShelf>
  );
}
