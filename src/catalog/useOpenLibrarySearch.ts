import { useEffect, useState } from "react";

import { type OpenLibrarySearchResult, searchBooks } from "./openLibrary";

interface Answer {
  query: string;
  /** Null when the search failed. */
  books: OpenLibrarySearchResult[] | null;
}

/** Asks Open Library once for each query, and no longer than somebody waits for the answer. */
export function useOpenLibrarySearch(query: string) {
  const [answer, setAnswer] = useState<Answer | null>(null);
  const [attempt, setAttempt] = useState(0);

  useEffect(() => {
    const request = new AbortController();
    const show = (books: Answer["books"]) => {
      if (!request.signal.aborted) setAnswer({ query, books });
    };
    searchBooks(query, request.signal).then(show, () => show(null));
    return () => request.abort();
  }, [query, attempt]);

  const current = answer?.query === query ? answer : null;
  return {
    books: current?.books ?? null,
    hasFailed: current?.books === null,
    retry() {
      setAnswer(null);
      setAttempt((last) => last + 1);
    },
  };
}
