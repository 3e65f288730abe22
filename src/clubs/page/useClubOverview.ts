import { useState } from "react";

import { useClubMeetings } from "@/meetings/useClubMeetings";
import { getClubPickSettings } from "@/picks/clubPicks";
import { useClubPoll } from "@/picks/polls/useClubPoll";
import { useLoad } from "@/ui/hooks";

import { getClubAnnouncements } from "../announcements";
import type { ClubTab } from "../clubView";
import { useClubRead } from "./useClubRead";

export type ClubOverviewState = ReturnType<typeof useClubOverview>;

/** What the first tab shows besides the club itself. It is read along with the club: late, it would push content down. */
export function useClubOverview(clubId: string, isVisitor: boolean, tab: ClubTab) {
  // What was changed while another tab was open shows on the return to the first.
  const [visit, setVisit] = useState({ tab, returns: 0 });
  if (tab !== visit.tab) setVisit({ tab, returns: visit.returns + Number(tab === "overview") });
  const refresh = `${visit.returns}`;

  const poll = useClubPoll(clubId, isVisitor);
  const read = useClubRead(clubId, isVisitor);
  const meetings = useClubMeetings(clubId, isVisitor, refresh);
  const announcements = useLoad(
    async () => (isVisitor ? null : getClubAnnouncements(clubId)),
    [clubId, isVisitor],
    { on: "focus", refresh },
  );
  const picks = useLoad(
    async () => (isVisitor ? null : getClubPickSettings(clubId)),
    [clubId, isVisitor],
    { on: "focus", refresh },
  );

  const loads = [meetings.upcoming, meetings.past, announcements, picks];
  return {
    poll,
    read,
    meetings,
    announcements,
    picks: picks.data ?? null,
    isKnown:
      poll.isKnown &&
      read.isKnown &&
      loads.every(({ data, error }) => data !== undefined || error !== null),
  };
}
