/*
 * Reads the books of a library place in pages and joins them into one list. `readPlacePage`
 * chooses the source for a place; `readPlacePages` reads the first pages together, and
 * `readNextPage` adds one to an earlier result. The caller keeps that result and hands it back, as
 * no state is held here. `keepUnchanged` compares a new reading with the shown one.
 */
import { getBookListBooks } from "../bookLists";
import type { LibraryBook } from "../books";
import { mergeLibraryPages } from "../libraryRows";
import type { LibraryFilters, LibraryPlace } from "../places";
import {
  getAllBooks,
  getCollection,
  getFinished,
  getStopped,
  getWishlist,
  LIBRARY_PAGE_SIZE,
} from "../shelves";

/** All that decides which books the tab shows, and in which order. */
export interface PlaceQuery {
  place: LibraryPlace;
  /** Of the list that is shown in the place "list". */
  listId: string | null;
  filters: LibraryFilters;
  query: string;
  isGrouped: boolean;
}

export interface PlaceBooks {
  books: LibraryBook[];
  /**
   * Pages read so far. Indexes begin at 0, so this is also the index of the next page: after pages
   * 0 and 1 it is 2.
   */
  pageCount: number;
  hasMore: boolean;
}

/**
 * `filters.status` counts in "all" and "collection" only, while the sort and the search text go
 * along to whichever source is asked.
 */
export function readPlacePage(
  { place, listId, filters, query, isGrouped }: PlaceQuery,
  pageIndex: number,
): Promise<LibraryBook[]> {
  const options = { query, sort: filters.sort };
  switch (place) {
    case "all":
      return getAllBooks(filters.status, pageIndex, { ...options, isGroupedByPlace: isGrouped });
    case "reading":
      return getAllBooks("reading", pageIndex, options);
    case "favorites":
      return getAllBooks(null, pageIndex, { ...options, isFavoritesOnly: true });
    case "collection":
      return getCollection(filters.status, pageIndex, undefined, options);
    case "wishlist":
      return getWishlist(pageIndex, undefined, options);
    case "finished":
      return getFinished(pageIndex, undefined, options);
    case "stopped":
      return getStopped(pageIndex, undefined, options);
    case "list":
      // Without a list there is nothing to ask for; the empty page also ends the reading, since it
      // isn't full.
      return listId
        ? getBookListBooks(listId, pageIndex, LIBRARY_PAGE_SIZE, options)
        : Promise.resolve([]);
  }
}

export async function readPlacePages(place: PlaceQuery, pageCount: number): Promise<PlaceBooks> {
  // The pages are read at the same time but keep their order, so the last one tells whether more
  // follow. If one fails, the whole reading fails.
  const pages = await Promise.all(
    Array.from({ length: pageCount }, (_, pageIndex) => readPlacePage(place, pageIndex)),
  );
  return { books: mergeLibraryPages(pages), pageCount, hasMore: isFullPage(pages.at(-1)) };
}

/** The books with those of the next page. */
export async function readNextPage(
  place: PlaceQuery,
  { books, pageCount }: PlaceBooks,
): Promise<PlaceBooks> {
  const page = await readPlacePage(place, pageCount);
  return {
    books: mergeLibraryPages([books, page]),
    pageCount: pageCount + 1,
    hasMore: isFullPage(page),
  };
}

/** Another page may follow. */
export function isFullPage(page: LibraryBook[] | undefined): boolean {
  // A total that fills its last page exactly looks as if more followed; the next reading then
  // brings an empty page and ends it.
  return page?.length === LIBRARY_PAGE_SIZE;
}

/** Puts the records that are shown in place of equal ones, so that only changed books are drawn. */
export function keepUnchanged(shown: readonly LibraryBook[], read: LibraryBook[]): LibraryBook[] {
  const shownById = new Map(shown.map((book) => [book.workId, book]));
  return read.map((book) => {
    const old = shownById.get(book.workId);
    // The texts are compared with their keys in order, so equal fields in another order count as a
    // change. That costs a redraw but never shows old data.
    return old && JSON.stringify(old) === JSON.stringify(book) ? old : book;
  });
}
