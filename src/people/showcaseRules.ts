import { matchesWords } from "@/backend/text";
import type { WorkSummary } from "@/catalog/works";
import { mergeLibraryPages } from "@/library/libraryRows";
import { Spacing } from "@/ui/theme";

/** The books that a showcase holds. */
export const FAVORITE_BOOK_LIMIT = 4;

/** Picks a book as the last one, or takes it out again; a full showcase takes no more. */
export function toggleFavorite(ids: readonly string[], workId: string): string[] {
  if (ids.includes(workId)) return ids.filter((id) => id !== workId);
  return ids.length < FAVORITE_BOOK_LIMIT ? [...ids, workId] : [...ids];
}

/** One list of all books, each where it comes first. */
export function mergeFavoriteCandidates(...lists: readonly WorkSummary[][]): WorkSummary[] {
  return mergeLibraryPages(lists);
}

/** The books whose title and authors hold every word of the query, in any order. */
export function filterFavoriteCandidates(
  candidates: readonly WorkSummary[],
  query: string,
): WorkSummary[] {
  return candidates.filter(({ title, authors }) => matchesWords([title, ...authors], query));
}

export function orderByIds<Item extends { workId: string }>(
  items: readonly Item[],
  ids: readonly string[],
): Item[] {
  return ids.flatMap((id) => items.find((item) => item.workId === id) ?? []);
}

/** How wide each slot is when all of them fill a row; 0 until the row is measured. */
export function getSlotWidth(rowWidth: number, maxWidth: number): number {
  const gaps = Spacing.two * (FAVORITE_BOOK_LIMIT - 1);
  return Math.max(0, Math.min(maxWidth, Math.floor((rowWidth - gaps) / FAVORITE_BOOK_LIMIT)));
}
