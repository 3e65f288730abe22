import { useEffect, useRef, useState } from "react";

import type { LibraryBook } from "../books";
import { getBookPageCounts } from "../shelves";

/** By work id: null where the catalog knows none, missing until it has answered. */
export type PageCounts = ReadonlyMap<string, number | null>;

/** The page counts of the books; each is asked for once. */
export function usePageCounts(books: readonly LibraryBook[], isNeeded: boolean): PageCounts {
  const [pageCounts, setPageCounts] = useState<PageCounts>(new Map());
  const asked = useRef(new Set<string>());

  useEffect(() => {
    if (!isNeeded) return;
    const workIds = books.map((book) => book.workId).filter((id) => !asked.current.has(id));
    if (workIds.length === 0) return;

    for (const workId of workIds) asked.current.add(workId);
    void getBookPageCounts([...new Set(workIds)])
      // A spine of the usual width is better than none.
      .catch(() => new Map<string, number>())
      .then((found) => {
        const answers = workIds.map((id) => [id, found.get(id) ?? null] as const);
        setPageCounts((known) => new Map([...known, ...answers]));
      });
  }, [books, isNeeded]);

  return pageCounts;
}
