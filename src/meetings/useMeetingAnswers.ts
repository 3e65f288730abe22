import { useFocusEffect } from "expo-router";
import { useCallback, useState } from "react";

import { useTranslation } from "@/backend/i18n";
import { useAction } from "@/ui/hooks";

import { getMyRsvp, type PlannedMeeting, type Rsvp, type RsvpResponse } from "./meetingRules";
import { setClubMeetingRsvp } from "./meetings";

/** What the card of a meeting shows of the reader's answer. */
export interface MeetingAnswer {
  value: RsvpResponse | null;
  isSending: boolean;
  error: string | null;
  choose: (response: RsvpResponse) => void;
}

type AnsweredMeeting = PlannedMeeting & { title: string };

const lastAnswers = new Map<string, Promise<void>>();

/** Answers to one meeting may be given on two pages: they arrive in the order in which they were given. */
async function sendAnswer(meetingId: string, response: RsvpResponse): Promise<void> {
  const before = lastAnswers.get(meetingId);
  const answer = Promise.allSettled([before]).then(() => setClubMeetingRsvp(meetingId, response));
  lastAnswers.set(meetingId, answer);
  return answer;
}

/**
 * The reader's answers to the meetings of a page: each shows while it is sent, and one is sent at a time. They are
 * kept beside the cards, since a refused answer often means that its meeting is gone, and its card with it.
 */
export function useMeetingAnswers(
  userId: string | null,
  onAnswered: (meetingId: string, mine: Rsvp) => void,
  onRefused?: () => void,
) {
  const { t } = useTranslation();
  const [last, setLast] = useState<{ meeting: AnsweredMeeting; response: RsvpResponse }>();
  const { run, isBusy, error, clearError } = useAction(
    async (meeting: AnsweredMeeting, response: RsvpResponse) => {
      setLast({ meeting, response });
      try {
        await sendAnswer(meeting.id, response);
      } catch (failure) {
        onRefused?.();
        throw failure;
      }
      if (userId) onAnswered(meeting.id, { user_id: userId, response });
    },
  );
  useFocusEffect(useCallback(() => clearError, [clearError]));

  return {
    answerTo(meeting: AnsweredMeeting): MeetingAnswer {
      const sent = last?.meeting.id === meeting.id ? last.response : null;
      const value = isBusy && sent ? sent : getMyRsvp(meeting.club_event_rsvps, userId);
      // An answer whose reply was lost has arrived if it stands there by now: no failure is left to tell.
      if (sent && sent === value && error) clearError();
      return {
        value,
        isSending: isBusy,
        error: sent && error,
        choose(response) {
          if (response !== value) void run(meeting, response);
        },
      };
    },
    /** What went wrong with a meeting that has none of the page's cards any more. */
    errorWithout(cards: readonly (PlannedMeeting | null | undefined)[]): string | null {
      if (!error || !last || cards.some((meeting) => meeting?.id === last.meeting.id)) return null;
      return t("clubs.meetings.answerFailed", { title: last.meeting.title, error });
    },
  };
}
