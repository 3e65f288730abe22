import { PROGRESS_MAX_PAGES } from "@/library/progressRules";

/** A typed page count; null for an empty text. */
export function parsePageCount(text: string): number | null | "invalid" {
  const typed = text.trim();
  if (typed === "") return null;
  const count = /^\d{1,5}$/.test(typed) ? Number(typed) : 0;
  return count >= 1 && count <= PROGRESS_MAX_PAGES ? count : "invalid";
}

interface SavedPageCount {
  /** The reader's own count for the copy, and what it was before. */
  saved: number | null;
  before: number | null;
  /** The copy's edition, as the catalog has it. */
  edition: { status: string; pageCount: number | null } | null;
}

/** Only a reviewed edition can be mended, and only by a count that says something new. */
export function shouldOfferPageSuggestion({ saved, before, edition }: SavedPageCount): boolean {
  return (
    edition?.status === "verified" &&
    saved !== null &&
    saved !== before &&
    saved !== edition.pageCount
  );
}
