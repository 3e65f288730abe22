/*
 * Turns a bulk request into the words shown around it: its label, its question and the lines that
 * tell its effects, along with whether it can be taken back. The three text functions switch on
 * `request.kind` and have a default for kinds without wording of their own. Counts of what would
 * change come from `bulkRules`, so the texts follow the same rules. No state is kept, and `t` is
 * passed in, so these are plain functions rather than hooks.
 */
import type { TFunction } from "i18next";

import type { LibraryBook } from "../books";
import type { ShelfChange } from "../bulkChanges";
import { type BulkRequest, getStatusEffects, isRemoval, removesCopies } from "./bulkRules";

/** What a change is called in a menu and on its button. */
export function getRequestLabel(t: TFunction, request: BulkRequest): string {
  switch (request.kind) {
    case "status":
      return t(`book.status.${request.status}`);
    case "shelf":
      return t(`library.select.confirm.buttons.${request.change}`);
    case "finishDate":
      return t("library.select.changeFinishDate");
    case "listTop":
    case "listBottom":
      return t(`library.select.${request.kind}`);
    default:
      // The kind itself ends the key, so a kind without a case of its own needs a text under this
      // path.
      return t(`library.select.confirm.buttons.${request.kind}`);
  }
}

/**
 * Kinds without a question fall back to their label, which shows no count. `listName` matters for
 * `listRemove` alone.
 */
export function getQuestion(
  t: TFunction,
  request: BulkRequest,
  count: number,
  listName: string,
): string {
  switch (request.kind) {
    case "status": {
      const status = t(`book.status.${request.status}`);
      return t("library.select.confirm.status", { count, status });
    }
    case "shelf":
      return t(`library.select.confirm.${request.change}`, { count });
    case "listRemove":
      return t("library.select.confirm.listRemove", { count, name: listName });
    case "finishDate":
    case "unfavorite":
      return t(`library.select.confirm.${request.kind}`, { count });
    default:
      return getRequestLabel(t, request);
  }
}

/** How many books have a copy with details to lose, once that is known. */
type CopyDetails = number | "loading" | "unknown";

/** What the change does to the books, line by line. */
export function getEffects(
  t: TFunction,
  request: BulkRequest,
  books: readonly LibraryBook[],
  copyDetails: CopyDetails,
): string[] {
  const count = books.length;
  switch (request.kind) {
    case "status": {
      const effects = getStatusEffects(books, request.status);
      // This order decides the order of the lines, and counts of zero give none. With 2 removed
      // reads and 3 unchanged books, the removed ones come first, then the unchanged.
      const lines = (["endingReads", "removedReads", "newReads", "unchanged"] as const)
        .filter((effect) => effects[effect] > 0)
        .map((effect) => t(`library.select.effects.${effect}`, { count: effects[effect] }));
      // The note also appears when books go back to "not_started" and at least one really changes:
      // of 5 books with 4 unchanged it does (4 < 5), with 5 unchanged it doesn't unless reads are
      // removed or added.
      const keepsPastReads =
        effects.removedReads > 0 ||
        effects.newReads > 0 ||
        (request.status === "not_started" && effects.unchanged < count);
      return keepsPastReads ? [...lines, t("library.select.effects.pastReadsStay")] : lines;
    }
    case "finishDate":
      return [t("library.select.finishDateNote")];
    case "unfavorite":
      return [t("library.select.effects.unfavoriteKeeps", { count })];
    case "listRemove":
      return [t("library.select.effects.listRemoveKeeps", { count })];
    case "shelf":
      return getShelfEffects(t, request.change, books, copyDetails);
    default:
      return [];
  }
}

/**
 * For each change, first the line that says what happens, with the number of books, then the one
 * that says what is kept, or null if there is none.
 */
const SHELF_EFFECTS = {
  move_to_saved: ["leavesCollection", "historyStays"],
  remove_from_collection: ["leavesCollection", "collectionRemovalKeeps"],
  mark_owned: ["marksOwned", null],
  remove_from_saved: ["leavesSaved", "savedRemovalKeeps"],
  remove_from_finished: ["leavesFinished", "finishedRemovalKeeps"],
} as const;

function getShelfEffects(
  t: TFunction,
  change: ShelfChange,
  books: readonly LibraryBook[],
  copyDetails: CopyDetails,
): string[] {
  // Has to come before the lookup, since `SHELF_EFFECTS` has no entry for this change and taking
  // its pair apart would throw.
  if (change === "add_to_saved") return [];
  const [effect, whatStays] = SHELF_EFFECTS[change];
  // One book finished twice is enough for the warning; a book without the number counts as never
  // finished.
  const losesRereads =
    change === "remove_from_finished" && books.some(({ timesFinished = 0 }) => timesFinished > 1);
  // The array fixes the order of the lines. A line that doesn't apply is null, also when
  // `whatStays` is null, and the filter takes it out.
  return [
    t(`library.select.effects.${effect}`, { count: books.length }),
    losesRereads ? t("library.select.effects.leavesRereads") : null,
    removesCopies(change) ? describeCopyDetails(t, copyDetails) : null,
    whatStays && t(`library.select.effects.${whatStays}`),
  ].filter((line) => line !== null);
}

function describeCopyDetails(t: TFunction, copyDetails: CopyDetails): string | null {
  if (copyDetails === "loading") return t("library.select.effects.checkingCopies");
  if (copyDetails === "unknown") return t("library.select.effects.copyDetailsUnknown");
  // Both words are dealt with above, so a number is left here. Zero means nothing is lost and
  // gives no line.
  return copyDetails > 0 ? t("library.select.effects.copyDetails", { count: copyDetails }) : null;
}

/**
 * Only removals from a shelf are final; all other kinds answer true without a look at the change.
 */
export function canBeUndone(request: BulkRequest): boolean {
  return request.kind !== "shelf" || !isRemoval(request.change);
}
