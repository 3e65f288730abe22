import { getEdition } from "@/catalog/editions";
import { getCopyCoverStates } from "@/contributions/copyCovers";
import { getCoverChoice, pickBookCoverUrl, saveCoverChoice } from "@/contributions/coverChoice";
import { useLoad } from "@/ui/hooks";

import type { BookPage } from "./useBookPage";

/** The cover that this reader sees: their choice, their copy's, an edition's or the work's. */
export function useShownCover({ workId, data }: BookPage) {
  const choice = useLoad(() => getCoverChoice(workId), [workId]);
  const copies = data?.copies ?? [];
  const copyStates = useLoad(
    async () => (copies.length > 0 ? getCopyCoverStates(workId) : []),
    [workId],
    { refresh: JSON.stringify([copies, data?.book.coverUrls]) },
  );

  const newestCopy = copies.at(-1);
  const ownedEditionId = newestCopy?.editionId ?? null;
  const { data: ownedEdition = null } = useLoad(
    async () => (ownedEditionId ? getEdition(ownedEditionId) : null),
    [ownedEditionId],
  );

  const copyState = copyStates.data?.find((state) => state.id === newestCopy?.id);
  return {
    url: pickBookCoverUrl({
      choiceUrl: choice.data?.url ?? null,
      copyCover: copyState
        ? { selection: copyState.coverSelection, url: copyState.coverUrl }
        : null,
      editionCoverUrl: data?.edition?.coverUrl ?? null,
      ownedEditionCoverUrl: ownedEdition?.coverUrl ?? null,
      workCoverUrl: data?.book.coverUrls[0] ?? null,
    }),
    ownedEdition,
    copyStates: copyStates.data ?? null,
    copyStatesError: copyStates.error,
    chosenCoverId: choice.data?.coverId ?? null,
    /** Offered once it is known what the reader has chosen. */
    canChoose: choice.data !== undefined,
    async choose(coverId: string | null) {
      await saveCoverChoice(workId, coverId);
      await choice.reload();
    },
  };
}
