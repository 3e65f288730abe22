/*
 * Holds the query and the answers of two sources, which arrive separately and are merged into one
 * outcome. A new search, a changed query or unmounting aborts the one that is running.
 */
import { useEffect, useRef, useState } from "react";

import type { OutsideSearchOutcome } from "@/catalog/missingSearch";
import { searchBooks } from "@/catalog/openLibrary";
import { NO_ANSWER_YET, searchBothSources } from "@/catalog/searchBothSources";

const OPEN_LIBRARY = { search: searchBooks, deadlineMs: 15_000 };

/** Searches when the reader says so. What was found goes as soon as the query is another. */
export function usePickerSearch() {
  const [query, setQuery] = useState("");
  // Within an outcome, a source that is null hasn't answered yet.
  const [outcome, setOutcome] = useState<OutsideSearchOutcome | null>(null);
  const running = useRef<AbortController>(null);
  useEffect(() => () => running.current?.abort(), []);

  return {
    query,
    /** Null before the search. */
    outcome,
    isSearching: outcome?.catalog === null || outcome?.openLibrary === null,
    search() {
      if (!query.trim()) return;
      running.current?.abort();
      running.current = new AbortController();
      setOutcome(NO_ANSWER_YET);
      // An answer that comes after the outcome was cleared is dropped, as there is nothing to
      // merge it into.
      void searchBothSources(query, running.current.signal, OPEN_LIBRARY, (answer) =>
        setOutcome((last) => last && { ...last, ...answer }),
      );
    },
    changeQuery(text: string) {
      setQuery(text);
      // Going from "emma" to "emma " searches for the same thing, so the results stay.
      if (text.trim() === query.trim()) return;
      running.current?.abort();
      setOutcome(null);
    },
  };
}
