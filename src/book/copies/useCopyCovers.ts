import { getCopyCoverStates } from "@/contributions/copyCovers";
import { pickBookCoverUrl } from "@/contributions/coverChoice";
import { useLoad } from "@/ui/hooks";

import type { PageState } from "../usePageData";

/** The covers of the reader's copies, and the one that the page shows. */
export function useCopyCovers({ workId, data }: PageState) {
  const { book, copies } = data;
  const {
    data: states = null,
    error,
    reload,
  } = useLoad(async () => (copies.length > 0 ? getCopyCoverStates(workId) : []), [workId], {
    refresh: JSON.stringify([copies.map(({ id }) => id), book.coverUrls]),
  });

  const copyState = states?.find(({ id }) => id === copies.at(-1)?.id);
  const shownUrl = pickBookCoverUrl({
    choiceUrl: data.coverChoice?.url ?? null,
    copyCover: copyState ? { selection: copyState.coverSelection, url: copyState.coverUrl } : null,
    editionCoverUrl: data.edition?.coverUrl ?? null,
    ownedEditionCoverUrl: data.ownedEdition?.coverUrl ?? null,
    workCoverUrl: book.coverUrls[0] ?? null,
  });
  return { shownUrl, states, error, reload };
}
