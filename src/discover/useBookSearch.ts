import { useEffect, useState } from "react";

import { type CatalogSearchResult, searchCatalogBooks } from "@/catalog/catalogSearch";
import { withoutCatalogBooks } from "@/catalog/mergeResults";
import type { OutsideSearchOutcome } from "@/catalog/missingSearch";
import { type OpenLibrarySearchResult, searchBooksAsTyped } from "@/catalog/openLibrary";
import { getShelfStates, getShelfStatesForWorks, type ShelfState } from "@/library/shelfStates";

const TYPING_PAUSE_MS = 400;
const OPEN_LIBRARY_DEADLINE_MS = 8000;

/** What has been found for a query so far. */
export interface BookSearchResult extends OutsideSearchOutcome {
  query: string;
  /** By work id, and for Open Library's books by their id without "/works/". */
  shelfStates: ReadonlyMap<string, ShelfState>;
}

/**
 * Searches the catalog and Open Library at once, after each pause in the typing. While a new search
 * has no answer yet, the result is still that of the query before.
 */
export function useBookSearch(query: string, isGuest: boolean): BookSearchResult | null {
  const [result, setResult] = useState<BookSearchResult | null>(null);

  useEffect(() => {
    if (!query) return;
    const run = new AbortController();
    const add = (answer: Partial<BookSearchResult>) => {
      if (run.signal.aborted) return;
      setResult((last) => ({ ...(last?.query === query ? last : startResult(query)), ...answer }));
    };
    const timer = setTimeout(() => {
      void search(query, isGuest, run.signal, add);
    }, TYPING_PAUSE_MS);
    return () => {
      clearTimeout(timer);
      run.abort();
    };
  }, [query, isGuest]);

  return query ? result : null;
}

function startResult(query: string): BookSearchResult {
  return {
    query,
    catalog: null,
    openLibrary: null,
    hasCatalogFailed: false,
    isOpenLibraryDown: false,
    shelfStates: new Map(),
  };
}

async function search(
  query: string,
  isGuest: boolean,
  signal: AbortSignal,
  add: (answer: Partial<BookSearchResult>) => void,
): Promise<void> {
  const none = new Map<string, ShelfState>();
  const catalogSearch = searchCatalogBooks(query, signal).then(
    async (catalog) => {
      add({ catalog, hasCatalogFailed: false });
      const ids = catalog.map((book) => book.workId);
      // Labels are an extra: without them the books are shown all the same.
      const shelfStates = isGuest ? none : await getShelfStatesForWorks(ids).catch(() => none);
      add({ shelfStates });
      return { catalog, shelfStates };
    },
    () => {
      add({ catalog: [], hasCatalogFailed: true });
      return { catalog: [] as CatalogSearchResult[], shelfStates: none };
    },
  );
  const openLibrarySearch = searchOpenLibrary(query, signal).catch(() => null);

  const [found, { catalog, shelfStates }] = await Promise.all([openLibrarySearch, catalogSearch]);
  if (!found) {
    add({ openLibrary: [], isOpenLibraryDown: true });
    return;
  }
  const openLibrary = withoutCatalogBooks(catalog, found);
  add({ openLibrary, isOpenLibraryDown: false });
  if (isGuest) return;
  const keys = openLibrary.map((book) => book.openLibraryWorkId);
  const others = await getShelfStates(keys).catch(() => none);
  add({ shelfStates: new Map([...shelfStates, ...others]) });
}

/** Open Library may take its time; the catalog's books don't wait for it. */
async function searchOpenLibrary(
  query: string,
  signal: AbortSignal,
): Promise<OpenLibrarySearchResult[]> {
  const request = new AbortController();
  const abort = () => request.abort();
  const timer = setTimeout(abort, OPEN_LIBRARY_DEADLINE_MS);
  signal.addEventListener("abort", abort);
  try {
    return await searchBooksAsTyped(query, request.signal);
  } finally {
    clearTimeout(timer);
    signal.removeEventListener("abort", abort);
  }
}
