import { isSame } from "@/ui/isSame";

import { getBookListBooks } from "./bookLists";
import type { LibraryBook } from "./books";
import { mergeLibraryPages } from "./libraryRows";
import type { LibraryFilters, LibraryPlace } from "./places";
import type { ShelfOrder } from "./shelfOrder";
import {
  getAllBooks,
  getCollection,
  getFinished,
  getStopped,
  getWishlist,
  LIBRARY_PAGE_SIZE,
} from "./shelves";

/** All that decides which books a place shows, and in which order. */
export interface PlaceQuery {
  place: LibraryPlace;
  /** Of the list that is shown in the place "list". */
  listId: string | null;
  filters: LibraryFilters;
  query: string;
  isGrouped: boolean;
}

function readPage(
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
      return listId
        ? getBookListBooks(listId, pageIndex, LIBRARY_PAGE_SIZE, options)
        : Promise.resolve([]);
  }
}

/** The pages after the first `start` books, all at once. */
export async function readPlaceBooks(
  place: PlaceQuery,
  start: number,
  pageCount = 1,
): Promise<ShelfOrder> {
  const firstPage = Math.ceil(start / LIBRARY_PAGE_SIZE);
  const pages = await Promise.all(
    Array.from({ length: pageCount }, (_, index) => readPage(place, firstPage + index)),
  );
  return {
    books: mergeLibraryPages(pages),
    hasMore: pages.at(-1)?.length === LIBRARY_PAGE_SIZE,
  };
}

/** Each call reads the page after the last one, or the same again when that failed. */
export function createPageReader(place: PlaceQuery, start: number): () => Promise<ShelfOrder> {
  let readCount = start;
  return async () => {
    const page = await readPlaceBooks(place, readCount);
    readCount += LIBRARY_PAGE_SIZE;
    return page;
  };
}

/** Puts the records that are shown in place of equal ones, so that only changed books are drawn. */
export function keepUnchanged(shown: readonly LibraryBook[], read: LibraryBook[]): LibraryBook[] {
  const shownById = new Map(shown.map((book) => [book.workId, book]));
  return read.map((book) => {
    const old = shownById.get(book.workId);
    return old && isSame(old, book) ? old : book;
  });
}
