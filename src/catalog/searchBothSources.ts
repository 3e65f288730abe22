import { runWithinLimit } from "@/backend/limit";

import { searchCatalogBooks } from "./catalogSearch";
import { withoutCatalogBooks } from "./mergeResults";
import type { OutsideSearchOutcome } from "./missingSearch";
import type { OpenLibrarySearchResult } from "./openLibrary";

export const NO_ANSWER_YET: OutsideSearchOutcome = {
  catalog: null,
  openLibrary: null,
  hasCatalogFailed: false,
  isOpenLibraryDown: false,
};

interface OpenLibrarySearch {
  search: (query: string, signal: AbortSignal) => Promise<OpenLibrarySearchResult[]>;
  deadlineMs: number;
}

/** Searches the catalog and Open Library at once, and hands over each answer as it comes. */
export async function searchBothSources(
  query: string,
  signal: AbortSignal,
  openLibrary: OpenLibrarySearch,
  onAnswer: (answer: Partial<OutsideSearchOutcome>) => void,
  withTyped?: boolean,
): Promise<void> {
  const add: typeof onAnswer = (answer) => {
    if (!signal.aborted) onAnswer(answer);
  };
  const catalogSearch = searchCatalogBooks(query, signal, withTyped).then(
    (catalog) => {
      add({ catalog });
      return catalog;
    },
    () => {
      add({ catalog: [], hasCatalogFailed: true });
      return [];
    },
  );
  // Open Library may take its time; the catalog's books don't wait for it.
  const openLibrarySearch = runWithinLimit(
    openLibrary.deadlineMs,
    (request) => openLibrary.search(query, request),
    signal,
  ).catch(() => null);

  const [found, catalog] = await Promise.all([openLibrarySearch, catalogSearch]);
  if (found) add({ openLibrary: withoutCatalogBooks(catalog, found) });
  else add({ openLibrary: [], isOpenLibraryDown: true });
}
