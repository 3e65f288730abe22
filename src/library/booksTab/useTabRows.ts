import { SHELF_PADDING, SPINE_GAP } from "../bookcase/FilledShelf";
import {
  getSpineHeight,
  getSpineWidth,
  packShelves,
  SHELF_BOOK_LIMIT,
} from "../bookcase/spineRules";
import { type BookcaseShelf, useBookcase } from "../bookcase/useBookcase";
import { type PageCounts, usePageCounts } from "../bookcase/usePageCounts";
import type { BookList } from "../bookLists";
import type { LibraryBook } from "../books";
import type { BooksView } from "../booksView";
import { buildLibraryRows, type LibraryRow } from "../libraryRows";
import { getMonthDate, getPlaceGroup, isCustomized } from "../places";
import type { PlaceBooks } from "../usePlaceBooks";

/** A row of the tab: what lists and covers have, or a shelf of the bookcase. */
export type TabRow =
  | LibraryRow
  /** As many books as fit. */
  | { kind: "shelf"; key: string; books: LibraryBook[] }
  /** One of the shelves into which the bookcase sorts all books. */
  | { kind: "namedShelf"; key: string; shelf: BookcaseShelf };

interface TabRowInputs {
  /** Undefined until the place has been read. */
  shown: PlaceBooks | undefined;
  isFresh: boolean;
  lists: readonly BookList[] | undefined;
  view: BooksView;
  /** Books are then lines of text, since spines have no room for a mark. */
  isSelecting: boolean;
  width: number;
  columns: number;
}

const NO_BOOKS: LibraryBook[] = [];

/** Cuts the shown books into the rows of a view. */
export function useTabRows({
  shown,
  isFresh,
  lists,
  view,
  isSelecting,
  width,
  columns,
}: TabRowInputs) {
  const books = shown?.books ?? NO_BOOKS;
  const isBookcase = view === "bookcase";
  // A search, a filter or another order is about the books, not about the shelves.
  const isWholeBookcase =
    isBookcase &&
    shown?.place === "all" &&
    books.length > 0 &&
    shown.query === "" &&
    !isCustomized(shown.place, shown.filters);

  const bookcase = useBookcase({ books, isNeeded: isWholeBookcase && isFresh, lists });
  const spines = bookcase.shelves
    .filter((shelf) => shelf.place !== "reading")
    .flatMap((shelf) => shelf.books.slice(0, SHELF_BOOK_LIMIT));
  const pageCounts = usePageCounts(isWholeBookcase ? spines : books, isBookcase);

  function getRows(): TabRow[] {
    if (!shown || books.length === 0) return [];
    if (isSelecting || !isBookcase) {
      return buildLibraryRows(
        books,
        view === "covers" ? columns : 1,
        getMonthDate(shown.place, shown.filters),
        shown.isGrouped ? getPlaceGroup : null,
      );
    }
    if (!isWholeBookcase) return toShelfRows(books, pageCounts, width);
    return bookcase.shelves
      .filter((shelf) => isReady(shelf, pageCounts))
      .map((shelf) => ({ kind: "namedShelf", key: shelf.key, shelf }));
  }

  const showsShelves = isWholeBookcase && !isSelecting;
  return {
    rows: getRows(),
    pageCounts,
    /** The shelves hold only the first books of each place: there is nothing to read on. */
    showsShelves,
    isWaiting: showsShelves && bookcase.isLoading,
    hasFailed: showsShelves && bookcase.hasFailed,
  };
}

function isReady({ place, books }: BookcaseShelf, pageCounts: PageCounts): boolean {
  return (
    place === "reading" ||
    books.slice(0, SHELF_BOOK_LIMIT).every((book) => pageCounts.has(book.workId))
  );
}

/** Books whose page count is still awaited come later, or the others would have to make room. */
function toShelfRows(
  books: readonly LibraryBook[],
  pageCounts: PageCounts,
  width: number,
): TabRow[] {
  const firstUnknown = books.findIndex((book) => !pageCounts.has(book.workId));
  const ready = firstUnknown === -1 ? books : books.slice(0, firstUnknown);

  const shelves = packShelves({
    widths: ready.map((book) => getSpineWidth(pageCounts.get(book.workId))),
    heights: ready.map((book) => getSpineHeight(book.workId)),
    shelfWidth: width - 2 * SHELF_PADDING,
    gap: SPINE_GAP,
  });
  return shelves.map((places) => {
    const shelved = places.flatMap((place) => ready[place] ?? []);
    return { kind: "shelf", key: `shelf:${shelved[0]?.workId}`, books: shelved };
  });
}
