import { daysUntil, toIsoDay } from "@/ui/days";

/** In the order in which they are offered. */
export const RSVP_RESPONSES = ["going", "maybe", "not_going"] as const;
export type RsvpResponse = (typeof RSVP_RESPONSES)[number];

/** An unanswered meeting asks again from this many days before it. */
export const MEETING_REMINDER_DAYS = 3;
/** An unanswered meeting that begins within this time waits for an answer. */
export const MEETING_ANSWER_WINDOW_DAYS = 14;

export const DAY_MS = 24 * 60 * 60 * 1000;

export interface Rsvp {
  user_id: string;
  response: RsvpResponse;
}

/** What the rules read of a meeting. */
export interface PlannedMeeting {
  id: string;
  starts_at: string;
  cancelled_at: string | null;
  club_event_rsvps: Rsvp[];
}

type Timing = Pick<PlannedMeeting, "starts_at" | "cancelled_at">;

export function countRsvps(rsvps: readonly Rsvp[]): Record<RsvpResponse, number> {
  const count = (wanted: RsvpResponse) =>
    rsvps.filter(({ response }) => response === wanted).length;
  return { going: count("going"), maybe: count("maybe"), not_going: count("not_going") };
}

export function getMyRsvp(rsvps: readonly Rsvp[], userId: string | null): RsvpResponse | null {
  return rsvps.find(({ user_id }) => user_id === userId)?.response ?? null;
}

/** The meetings as they are once this reader has answered one of them. */
export function withMyRsvp<Meeting extends PlannedMeeting>(
  meetings: Meeting[],
  meetingId: string,
  mine: Rsvp,
): Meeting[] {
  return meetings.map((meeting) => {
    if (meeting.id !== meetingId) return meeting;
    const others = meeting.club_event_rsvps.filter(({ user_id }) => user_id !== mine.user_id);
    return { ...meeting, club_event_rsvps: [...others, mine] };
  });
}

function getTimeUntil(startsAt: string, now: Date): number {
  return Date.parse(startsAt) - now.getTime();
}

export function hasBegun({ starts_at: startsAt }: Pick<Timing, "starts_at">, now: Date): boolean {
  return getTimeUntil(startsAt, now) <= 0;
}

/** How many midnights lie between now and the meeting, by the reader's own calendar. */
export function getDaysUntil(startsAt: string, now: Date): number {
  return daysUntil(toIsoDay(new Date(startsAt)), toIsoDay(now));
}

export function isRsvpReminderDue(
  meeting: Timing,
  myRsvp: RsvpResponse | null,
  now: Date,
): boolean {
  if (myRsvp || meeting.cancelled_at || hasBegun(meeting, now)) return false;
  return getDaysUntil(meeting.starts_at, now) <= MEETING_REMINDER_DAYS;
}

export function isAwaitingAnswer(meeting: Timing, myRsvp: RsvpResponse | null, now: Date): boolean {
  const time = getTimeUntil(meeting.starts_at, now);
  return !myRsvp && !meeting.cancelled_at && time > 0 && time < MEETING_ANSWER_WINDOW_DAYS * DAY_MS;
}

/**
 * Of the meetings in all clubs the one to show: the one just answered, else the first that waits for an
 * answer, else the first to which the reader may come.
 */
export function chooseNextMeetingCard<Meeting extends PlannedMeeting>(
  meetings: readonly Meeting[],
  userId: string,
  pinnedId: string | null,
  now: Date,
): Meeting | null {
  const coming = meetings
    .filter((meeting) => !meeting.cancelled_at && !hasBegun(meeting, now))
    .sort((a, b) => Date.parse(a.starts_at) - Date.parse(b.starts_at));
  const myRsvp = (meeting: Meeting) => getMyRsvp(meeting.club_event_rsvps, userId);
  return (
    coming.find(({ id }) => id === pinnedId) ??
    coming.find((meeting) => isAwaitingAnswer(meeting, myRsvp(meeting), now)) ??
    coming.find((meeting) => myRsvp(meeting) !== "not_going") ??
    null
  );
}
