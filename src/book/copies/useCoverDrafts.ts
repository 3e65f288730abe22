import { type CoverDraft, getCoverDraft } from "@/contributions/coverSubmissions";
import type { OwnedCopy } from "@/library/copies";
import { useLoad } from "@/ui/hooks";

/** What is under way for the covers of these copies, by copy. One of no known edition can't have any. */
export function useCoverDrafts(copies: readonly OwnedCopy[]) {
  const ids = copies.flatMap(({ id, editionId }) => (editionId ? id : []));
  return useLoad<Record<string, CoverDraft | null>>(
    async () =>
      Object.fromEntries(
        await Promise.all(ids.map(async (id) => [id, await getCoverDraft(id)] as const)),
      ),
    [],
    { refresh: ids.join() },
  );
}
