import { countCharacters } from "@/backend/text";

import type { CatalogSearchResult } from "./catalogSearch";
import type { OpenLibrarySearchResult } from "./openLibrary";

const MIN_LENGTH = 3;
const MAX_LENGTH = 150;

/** What a screen's own search for the same query has found; null while the answer is on its way. */
export interface OutsideSearchOutcome {
  catalog: CatalogSearchResult[] | null;
  openLibrary: OpenLibrarySearchResult[] | null;
  hasCatalogFailed: boolean;
  isOpenLibraryDown: boolean;
}

/** The typed text as the missing-book service takes it, or null when it is too short or too long. */
export function toMissingSearchQuery(text: string): string | null {
  const query = text.trim().replace(/\s+/g, " ");
  const length = countCharacters(query);
  return length >= MIN_LENGTH && length <= MAX_LENGTH ? query : null;
}

/** Only when both other sources are sure not to have the book, and once for each query. */
export function shouldSearchIsbndbOnItsOwn(
  text: string,
  outcome: OutsideSearchOutcome,
  searched: ReadonlySet<string>,
): boolean {
  const query = toMissingSearchQuery(text);
  if (!query || searched.has(query.toLowerCase())) return false;
  if (outcome.hasCatalogFailed || outcome.isOpenLibraryDown) return false;
  return outcome.catalog?.length === 0 && outcome.openLibrary?.length === 0;
}
