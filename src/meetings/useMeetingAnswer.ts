import { useState } from "react";

import { useAction } from "@/ui/hooks";

import { getMyRsvp, type PlannedMeeting, type Rsvp, type RsvpResponse } from "./meetingRules";
import { setClubMeetingRsvp } from "./meetings";

const lastAnswers = new Map<string, Promise<void>>();

/** Answers to one meeting may be given on two pages: they arrive in the order in which they were given. */
async function sendAnswer(meetingId: string, response: RsvpResponse): Promise<void> {
  const before = lastAnswers.get(meetingId);
  const answer = Promise.allSettled([before]).then(() => setClubMeetingRsvp(meetingId, response));
  lastAnswers.set(meetingId, answer);
  return answer;
}

/** The reader's answer to a meeting: it shows while it is sent, and one is sent at a time. */
export function useMeetingAnswer(
  meeting: PlannedMeeting,
  userId: string | null,
  onAnswered: (mine: Rsvp) => void,
  onRefused?: () => void,
) {
  const [sent, setSent] = useState<RsvpResponse | null>(null);
  const { run, isBusy, error } = useAction(async (response: RsvpResponse) => {
    setSent(response);
    try {
      await sendAnswer(meeting.id, response);
    } catch (failure) {
      onRefused?.();
      throw failure;
    }
    if (userId) onAnswered({ user_id: userId, response });
  });
  const value = isBusy ? sent : getMyRsvp(meeting.club_event_rsvps, userId);

  return {
    value,
    isSending: isBusy,
    // An answer whose reply was lost has arrived if it stands there by now.
    error: value === sent ? null : error,
    choose(response: RsvpResponse) {
      if (response !== value) void run(response);
    },
  };
}
