import { useState } from "react";

import { useAction } from "@/ui/hooks";

import { getMyRsvp, type PlannedMeeting, type Rsvp, type RsvpResponse } from "./meetingRules";
import { setClubMeetingRsvp } from "./meetings";

/** The reader's answer to a meeting: it shows while it is sent, and one is sent at a time. */
export function useMeetingAnswer(
  meeting: PlannedMeeting,
  userId: string | null,
  onAnswered: (mine: Rsvp) => void,
) {
  const [sent, setSent] = useState<RsvpResponse | null>(null);
  const { run, isBusy, error } = useAction(async (response: RsvpResponse) => {
    setSent(response);
    await setClubMeetingRsvp(meeting.id, response);
    if (userId) onAnswered({ user_id: userId, response });
  });
  const value = isBusy ? sent : getMyRsvp(meeting.club_event_rsvps, userId);

  return {
    value,
    isSending: isBusy,
    error,
    choose(response: RsvpResponse) {
      if (response !== value) void run(response);
    },
  };
}
