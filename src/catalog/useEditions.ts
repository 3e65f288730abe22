import { usePagedList } from "@/ui/hooks";

import { type Edition, EDITION_PAGE_SIZE, getEditions } from "./editions";

/** The work's editions, page by page. */
export function useEditions(workId: string) {
  return usePagedList<Edition>(
    async (loaded) => {
      const items = await getEditions(workId, Math.ceil(loaded.length / EDITION_PAGE_SIZE));
      return { items, hasMore: items.length === EDITION_PAGE_SIZE };
    },
    ({ id }) => id,
    [workId],
  );
}
