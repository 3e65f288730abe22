import { DAY_MS, type RsvpResponse } from "@/meetings/meetingRules";
import type { ScheduleSection } from "@/meetings/schedule/sections";
import type { PollReminder } from "@/picks/polls/polls";
import { parseDay } from "@/ui/days";

import type { ReminderRead } from "./notificationService";
import type { ScheduledNotification } from "./platform";

export const MEETING_REMINDER_KIND = "meeting_reminder";
export const SECTION_REMINDER_KIND = "section_reminder";
export const POLL_REMINDER_KIND = "poll_reminder";

const HOUR_MS = 60 * 60 * 1000;
const MAX_REMINDED_MEETINGS = 20;
const MAX_SECTION_REMINDERS = 10;
const MAX_POLL_REMINDERS = 5;

/** In the morning of the day on which a section is due. */
const SECTION_REMINDER_HOUR = 9;

export interface ReminderMeeting {
  id: string;
  clubId: string;
  clubName: string | null;
  title: string;
  startsAt: string;
  isCancelled: boolean;
  myResponse: RsvpResponse | null;
}

/** Its id holds the time of what it is about, so it stays the same until that is moved. */
export interface PlannedReminder {
  id: string;
  clubId: string;
  clubName: string | null;
  /** When it shows. */
  date: Date;
}

export interface PlannedMeetingReminder extends PlannedReminder {
  meetingId: string;
  title: string;
  /** How long before the meeting. */
  when: "day" | "hour";
  startsAt: Date;
}

export interface PlannedSectionReminder extends PlannedReminder {
  sharedReadId: string;
  section: ScheduleSection;
}

export interface PlannedPollReminder extends PlannedReminder {
  pollId: string;
  closesAt: Date;
}

export function planMeetingReminders(
  meetings: readonly ReminderMeeting[],
  now: Date,
): PlannedMeetingReminder[] {
  return meetings
    .filter(({ isCancelled, myResponse }) => !isCancelled && isComing(myResponse))
    .map((meeting) => ({ meeting, startsAt: new Date(meeting.startsAt) }))
    .filter(({ startsAt }) => startsAt > now)
    .sort((a, b) => a.startsAt.getTime() - b.startsAt.getTime())
    .slice(0, MAX_REMINDED_MEETINGS)
    .flatMap(({ meeting: { id, clubId, clubName, title }, startsAt }) =>
      (["day", "hour"] as const).map((when) => ({
        id: `meeting-${id}-${when}-${startsAt.getTime()}`,
        meetingId: id,
        clubId,
        clubName,
        title,
        when,
        date: new Date(startsAt.getTime() - (when === "day" ? DAY_MS : HOUR_MS)),
        startsAt,
      })),
    )
    .filter(({ date }) => date > now);
}

const isComing = (response: RsvpResponse | null) => response === "going" || response === "maybe";

export function planSectionReminders(
  reads: readonly ReminderRead[],
  now: Date,
): PlannedSectionReminder[] {
  return reads
    .flatMap(({ sections, myPosition, ...read }) =>
      sections
        .filter(({ throughPercent }) => myPosition < throughPercent)
        .flatMap((section) => {
          if (!section.dueOn) return [];
          const date = parseDay(section.dueOn);
          date.setHours(SECTION_REMINDER_HOUR);
          return [{ id: `section-${section.id}-${section.dueOn}`, ...read, section, date }];
        }),
    )
    .filter(({ date }) => date > now)
    .sort(byDate)
    .slice(0, MAX_SECTION_REMINDERS);
}

export function planPollReminders(
  polls: readonly PollReminder[],
  now: Date,
): PlannedPollReminder[] {
  return (
    polls
      .map(({ pollId, clubId, clubName, closesAt: closing }) => {
        const closesAt = new Date(closing);
        const date = new Date(closesAt.getTime() - DAY_MS);
        return {
          id: `poll-${pollId}-${closesAt.getTime()}`,
          pollId,
          clubId,
          clubName,
          date,
          closesAt,
        };
      })
      // Also leaves out a time that can't be read.
      .filter(({ date }) => date > now)
      .sort(byDate)
      .slice(0, MAX_POLL_REMINDERS)
  );
}

const byDate = (a: PlannedReminder, b: PlannedReminder) => a.date.getTime() - b.date.getTime();

/**
 * What has to change on the phone. Reminders of other kinds are left alone. One planned in another time zone
 * is planned anew: its morning was that zone's, and so is the time that it names.
 */
export function diffReminders<Reminder extends PlannedReminder>(
  planned: readonly Reminder[],
  scheduled: readonly ScheduledNotification[],
  kind: string = MEETING_REMINDER_KIND,
): { toCancel: string[]; toSchedule: Reminder[] } {
  const waiting = scheduled.filter(({ data }) => data.kind === kind);
  const offsets = new Map(waiting.map(({ id, data }) => [id, data.zoneOffset]));
  const isRight = ({ id, date }: Reminder) => offsets.get(id) === date.getTimezoneOffset();
  const right = new Set(planned.filter(isRight).map(({ id }) => id));
  return {
    toCancel: waiting.map(({ id }) => id).filter((id) => !right.has(id)),
    toSchedule: planned.filter(({ id }) => !right.has(id)),
  };
}
