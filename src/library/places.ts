import type { LibraryBook } from "./books";
import type { BooksView } from "./booksView";
import type { ReadingStatus } from "./readingStatus";
import type { LibrarySort } from "./shelves";

/** The places of the Books tab that every reader has, shown through `library.places`. */
export const LIBRARY_PLACES = [
  "all",
  "reading",
  "collection",
  "wishlist",
  "finished",
  "stopped",
] as const;

/** "list" goes with the id of one of the reader's book lists. */
export type LibraryPlace = (typeof LIBRARY_PLACES)[number] | "favorites" | "list";

export const DEFAULT_LIBRARY_PLACE: LibraryPlace = "all";

export interface LibraryFilters {
  status: ReadingStatus | null;
  sort: LibrarySort;
}

export const DEFAULT_LIBRARY_FILTERS: LibraryFilters = { status: null, sort: "recent" };

/** The choices of the status filter, in their order. */
export const COLLECTION_STATUSES: (ReadingStatus | null)[] = [
  null,
  "not_started",
  "reading",
  "finished",
  "did_not_finish",
];

/** The filter in force, which one tap removes. */
export interface ActiveFilter {
  kind: "status";
  status: ReadingStatus;
}

/** What the sort "recent" is called in a place, as a text under `library.filterSheet.sort`. */
export type RecentSortName =
  "readingFirst" | "recentAdded" | "recentSaved" | "recentFinished" | "recentStopped" | "yourOrder";

const RECENT_SORT_NAMES: Record<LibraryPlace, RecentSortName> = {
  all: "readingFirst",
  reading: "recentAdded",
  collection: "recentAdded",
  wishlist: "recentSaved",
  finished: "recentFinished",
  stopped: "recentStopped",
  favorites: "recentAdded",
  list: "yourOrder",
};

export function getRecentSortName(place: LibraryPlace): RecentSortName {
  return RECENT_SORT_NAMES[place];
}

export function hasStatusFilter(place: LibraryPlace): boolean {
  return place === "collection" || place === "all";
}

export function getActiveFilter(place: LibraryPlace, filters: LibraryFilters): ActiveFilter | null {
  return hasStatusFilter(place) && filters.status
    ? { kind: "status", status: filters.status }
    : null;
}

export function isCustomized(place: LibraryPlace, filters: LibraryFilters): boolean {
  return getActiveFilter(place, filters) !== null || filters.sort !== "recent";
}

export function clearActiveFilter(filters: LibraryFilters): LibraryFilters {
  return { ...filters, status: null };
}

/** Whether each book shows its place on the list. */
export function isNumbered(
  place: LibraryPlace,
  shownView: BooksView,
  filters: LibraryFilters,
): boolean {
  return place === "list" && shownView === "list" && filters.sort === "recent";
}

/** Whether "All books" is ordered and headed by place. */
export function isGroupedByPlace(
  place: LibraryPlace,
  chosenView: BooksView,
  filters: LibraryFilters,
): boolean {
  return place === "all" && chosenView === "list" && filters.sort === "recent";
}

/** The headings of "All books", shown through `library.groups`. */
export const PLACE_GROUPS = ["reading", "collection", "wishlist", "finished", "stopped"] as const;
export type PlaceGroup = (typeof PLACE_GROUPS)[number];

export function getPlaceGroup(book: LibraryBook): PlaceGroup {
  if (book.status === "reading") return "reading";
  if (book.status === "did_not_finish") return "stopped";
  if (book.status === "finished") return "finished";
  if (book.copyCount) return "collection";
  // What is neither owned nor saved is in the library for its past reads.
  return book.isSaved ? "wishlist" : "finished";
}

/** From which day of a book its month heading comes; null for lists without such headings. */
export function getMonthDate(
  place: LibraryPlace,
  filters: LibraryFilters,
): ((book: LibraryBook) => string | null | undefined) | null {
  if (filters.sort !== "recent") return null;
  if (place === "stopped") return (book) => book.lastStoppedOn;
  if (place !== "finished") return null;
  return (book) =>
    book.lastFinishedPrecision === "year" ? book.lastFinishedOn?.slice(0, 4) : book.lastFinishedOn;
}
