import type { LibraryBook } from "../books";
import { BULK_EDIT_MAX_BOOKS, type ShelfChange } from "../bulkChanges";
import type { LibraryPlace } from "../places";
import type { ReadingStatus } from "../readingStatus";

/** The selected books by work id, in the order in which they were chosen. */
export type BulkSelection = ReadonlyMap<string, LibraryBook>;

interface SelectionResult {
  selection: BulkSelection;
  /** There was no room for all that was asked for. */
  isFull: boolean;
}

/** A change of many books. Those to a list's order are made at once, the others after a question. */
export type BulkRequest =
  | { kind: "status"; status: ReadingStatus }
  | { kind: "shelf"; change: ShelfChange }
  | { kind: "finishDate" | "unfavorite" | "listRemove" | "listTop" | "listBottom" };

const SHELF_CHANGES: Partial<Record<LibraryPlace, ShelfChange[]>> = {
  collection: ["move_to_saved", "remove_from_collection"],
  wishlist: ["mark_owned", "remove_from_saved"],
  finished: ["add_to_saved", "remove_from_finished"],
  stopped: ["add_to_saved"],
};

/** What a place offers beside lists and statuses. */
export function getMoreRequests(place: LibraryPlace): BulkRequest[] {
  if (place === "list") {
    return [{ kind: "listTop" }, { kind: "listBottom" }, { kind: "listRemove" }];
  }
  if (place === "favorites") return [{ kind: "unfavorite" }];
  const shelfChanges = SHELF_CHANGES[place] ?? [];
  return [
    ...(place === "finished" ? [{ kind: "finishDate" } as const] : []),
    ...shelfChanges.map((change) => ({ kind: "shelf", change }) as const),
  ];
}

export function isRemoval(change: ShelfChange): boolean {
  return change.startsWith("remove_");
}

export function removesCopies(change: ShelfChange): boolean {
  return change === "remove_from_collection" || change === "move_to_saved";
}

export function isDestructiveRequest(request: BulkRequest): boolean {
  if (request.kind === "shelf") return isRemoval(request.change);
  return request.kind === "unfavorite" || request.kind === "listRemove";
}

export function toggleBook(selection: BulkSelection, book: LibraryBook): SelectionResult {
  const next = new Map(selection);
  if (next.delete(book.workId)) return { selection: next, isFull: false };
  if (next.size >= BULK_EDIT_MAX_BOOKS) return { selection, isFull: true };
  return { selection: next.set(book.workId, book), isFull: false };
}

/** `hasMore` says that the place has books beyond these. */
export function selectAll(
  selection: BulkSelection,
  books: readonly LibraryBook[],
  hasMore: boolean,
): SelectionResult {
  const next = new Map(selection);
  for (const book of books) {
    if (next.has(book.workId)) continue;
    if (next.size >= BULK_EDIT_MAX_BOOKS) return { selection: next, isFull: true };
    next.set(book.workId, book);
  }
  return { selection: next, isFull: hasMore && next.size >= BULK_EDIT_MAX_BOOKS };
}

/** How many of the books a new status touches in which way. */
interface StatusEffects {
  unchanged: number;
  endingReads: number;
  removedReads: number;
  newReads: number;
}

export function getStatusEffects(
  books: readonly LibraryBook[],
  target: ReadingStatus,
): StatusEffects {
  const count = (isCounted: (status: ReadingStatus) => boolean) =>
    books.filter(({ status }) => status !== target && isCounted(status)).length;
  const isEnd = (status: ReadingStatus) => status === "finished" || status === "did_not_finish";

  return {
    unchanged: books.filter(({ status }) => status === target).length,
    endingReads: count((status) => status === "reading" && isEnd(target)),
    removedReads: count((status) => status === "reading" && target === "not_started"),
    newReads: count((status) => isEnd(status) && target === "reading"),
  };
}
