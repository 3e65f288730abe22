import { useEffect, useState } from "react";

import type { OutsideSearchOutcome } from "@/catalog/missingSearch";
import { searchBooksAsTyped } from "@/catalog/openLibrary";
import { NO_ANSWER_YET, searchBothSources } from "@/catalog/searchBothSources";

const TYPING_PAUSE_MS = 400;
const OPEN_LIBRARY = { search: searchBooksAsTyped, deadlineMs: 8000 };

/** What has been found for a query so far. */
export interface BookSearchResult extends OutsideSearchOutcome {
  query: string;
}

/**
 * Searches the catalog and Open Library at once, after each pause in the typing. While a new search
 * has no answer yet, the result is still that of the query before.
 */
export function useBookSearch(query: string) {
  const [result, setResult] = useState<BookSearchResult | null>(null);
  const [attempt, setAttempt] = useState(0);

  useEffect(() => {
    if (!query) return;
    const run = new AbortController();
    const timer = setTimeout(() => {
      const showAnswer = (answer: Partial<OutsideSearchOutcome>) =>
        setResult((last) => ({
          ...(last?.query === query ? last : { ...NO_ANSWER_YET, query }),
          ...answer,
        }));
      void searchBothSources(query, run.signal, OPEN_LIBRARY, showAnswer, true);
    }, TYPING_PAUSE_MS);
    return () => {
      clearTimeout(timer);
      run.abort();
    };
  }, [query, attempt]);

  return {
    result: query ? result : null,
    retry() {
      setResult(null);
      setAttempt((last) => last + 1);
    },
  };
}
