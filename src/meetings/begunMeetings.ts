import { useState } from "react";

import { useStable } from "@/ui/hooks";

import type { MeetingDraft } from "./meetingDraft";
import type { ClubMeeting } from "./meetings";

interface BegunMeeting {
  /** The reader and the club. */
  place: string;
  /** Null for a new one. */
  meeting: ClubMeeting | null;
  draft: MeetingDraft;
}

/** They outlast their form, which is gone whenever its page is out of sight. */
const begunMeetings = new Map<string, BegunMeeting>();

export function findBegunMeeting(place: string): BegunMeeting | null {
  return [...begunMeetings.values()].find((begun) => begun.place === place) ?? null;
}

/** What a reader types of a meeting, until it is saved or given up. */
export function useBegunMeeting(
  place: string,
  meeting: ClubMeeting | null,
  start: () => MeetingDraft,
) {
  const key = `${place} ${meeting?.id ?? "new"}`;
  const [draft, setDraft] = useState(() => begunMeetings.get(key)?.draft ?? start());
  return {
    draft,
    // A clock or calendar that is open still holds the function of an earlier drawing.
    change: useStable((changes: Partial<MeetingDraft>) => {
      const next = { ...draft, ...changes };
      begunMeetings.set(key, { place, meeting, draft: next });
      setDraft(next);
    }),
    forget: () => begunMeetings.delete(key),
  };
}
