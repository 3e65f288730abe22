import type { LibraryBook } from "../books";
import { BookSpine } from "./BookSpine";
import { SHELF_BOOK_LIMIT } from "./spineRules";
import type { PageCounts } from "./usePageCounts";

/** What spines need to know of their books. */
export interface SpineProps {
  pageCounts: PageCounts;
  favoriteIds: ReadonlySet<string>;
  /** What a screen reader says. */
  labelOf: (book: LibraryBook) => string;
  onOpenBook: (book: LibraryBook) => void;
  onLongPressBook?: (book: LibraryBook) => void;
}

interface ShelfSpinesProps extends SpineProps {
  books: readonly LibraryBook[];
  limit?: number;
}

/** Books beside each other. The last one leans on those before it. */
export function ShelfSpines({
  books,
  limit = SHELF_BOOK_LIMIT,
  pageCounts,
  favoriteIds,
  labelOf,
  onOpenBook,
  onLongPressBook,
}: ShelfSpinesProps) {
  const shown = books.slice(0, limit);
  return shown.map((book, place) => (
    <BookSpine
      key={book.workId}
      book={book}
      pageCount={pageCounts.get(book.workId)}
      isFavorite={favoriteIds.has(book.workId)}
      isLeaning={place > 0 && place === shown.length - 1}
      accessibilityLabel={labelOf(book)}
      onOpen={onOpenBook}
      onLongPress={onLongPressBook}
    />
  ));
}
