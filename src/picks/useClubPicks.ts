import { useState } from "react";

import type { ClubPartProps } from "@/clubs/clubView";
import { useLoad, usePagedList, useStable } from "@/ui/hooks";

import {
  changePickListBooks,
  getClubPickCandidates,
  getClubPickSettings,
  mutateClubPicks,
  PickRefusal,
} from "./clubPicks";
import type { ClubPickChange, PickErrorCode, Vote } from "./mutations";
import type { ClubPickCandidate, ClubPickSettings } from "./replies";

/** What was changed from is gone by then, and with it the place where the error would stand. */
const PLACE_IS_GONE: readonly PickErrorCode[] = [
  "membersOnly",
  "staffOnly",
  "listUnavailable",
  "votingDisabled",
];

export type ClubPicksState = ReturnType<typeof useClubPicks>;

/** What each part of the picks gets. */
export interface PickPartProps extends ClubPartProps {
  picks: ClubPicksState;
  settings: ClubPickSettings;
}

/** A club's lists and nominations, and the way to change them. */
export function useClubPicks({ clubId, club, view, show }: ClubPartProps) {
  // What staff do in the sheet of all books shows on the page behind it.
  const refresh = `${view.isManagingBooks}`;
  const settings = useLoad(() => getClubPickSettings(clubId), [clubId], { refresh });
  const [activeCount, setActiveCount] = useState(0);
  const nominations = usePagedList<ClubPickCandidate>(
    async (loaded) => {
      const page = await getClubPickCandidates(clubId, loaded.at(-1)?.id ?? null);
      setActiveCount(page.active_count);
      return { items: page.items, hasMore: page.has_more };
    },
    ({ id }) => id,
    [clubId],
    { refresh },
  );

  const save = useStable(async (send: () => Promise<void>) => {
    try {
      await send();
    } catch (failure) {
      // The reader's role may have been another one.
      void club.refresh();
      const isPlaceGone = failure instanceof PickRefusal && PLACE_IS_GONE.includes(failure.refusal);
      if (isPlaceGone && !view.confirmation) show({ notice: failure.message });
      throw failure;
    } finally {
      await Promise.all([settings.reload(), nominations.reload()]);
    }
  });

  return {
    settings,
    nominations,
    /** How many can be voted on, also those that aren't loaded yet. */
    activeCount,
    /** Ends when what it led to shows. */
    change: (change: ClubPickChange) =>
      save(() => mutateClubPicks({ p_club_id: clubId, ...change })),
    vote: (id: string, vote: Vote | null) =>
      save(async () => {
        await mutateClubPicks({
          p_club_id: clubId,
          p_action: "vote",
          p_payload: { candidate_id: id, value: vote },
        });
        // Also for when the counts can't be read again.
        nominations.update((items) =>
          items.map((item) => (item.id === id ? { ...item, my_vote: vote } : item)),
        );
      }),
    changeBooks: (listId: string, change: (workIds: string[]) => string[]) =>
      save(() => changePickListBooks(clubId, listId, change)),
  };
}
