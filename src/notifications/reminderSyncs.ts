import { onSignedOut } from "@/account/signOut";
import { getMyUpcomingMeetings, type MyUpcomingMeeting } from "@/meetings/meetings";
import { getMyPollReminders } from "@/picks/polls/polls";

import type { NotificationData, NotificationKind } from "./notificationData";
import {
  DEFAULT_NOTIFICATION_PREFERENCES,
  getMySectionReminders,
  getNotificationPreferences,
  type NotificationPreferences,
} from "./notificationService";
import {
  cancelScheduledNotifications,
  canUseNotifications,
  getNotificationPermission,
  listScheduledNotifications,
  scheduleLocalNotification,
} from "./platform";
import {
  diffReminders,
  MEETING_REMINDER_KIND,
  type PlannedMeetingReminder,
  type PlannedPollReminder,
  type PlannedReminder,
  type PlannedSectionReminder,
  planMeetingReminders,
  planPollReminders,
  planSectionReminders,
  POLL_REMINDER_KIND,
  type ReminderMeeting,
  SECTION_REMINDER_KIND,
} from "./reminderPlans";
import { joinVisit } from "./visit";

export const MEETINGS_CHANNEL = "meetings";
export const SECTIONS_CHANNEL = "sections";

/** Says a reminder in the reader's language. */
export type ReminderWording<Reminder> = (reminder: Reminder) => { title: string; body: string };

interface ReminderKind<Reminder> {
  kind: NotificationKind;
  channelId: string;
  /** The switch that allows it. */
  preference: keyof NotificationPreferences;
  plan: () => Promise<Reminder[]>;
  /** What a tap needs, beside the kind. */
  toData: (reminder: Reminder) => NotificationData;
}

/**
 * Brings the reminders of one kind that wait on this phone in line with what the backend knows. They go
 * with their reader.
 */
function createReminderSync<Reminder extends PlannedReminder>(reminders: ReminderKind<Reminder>) {
  const { kind, channelId, preference, plan, toData } = reminders;
  type Wording = ReminderWording<Reminder>;
  let running: Promise<void> | null = null;
  let nextWording: Wording | null = null;
  /** Since the app was started. Android may have dropped older ones, though it still lists them. */
  let areSet = false;

  async function planAllowed(): Promise<Reminder[]> {
    if ((await getNotificationPermission()) !== "granted") return [];
    const preferences = await getNotificationPreferences().catch(
      () => DEFAULT_NOTIFICATION_PREFERENCES,
    );
    return preferences[preference] ? plan() : [];
  }

  async function run(word: Wording): Promise<void> {
    if (!canUseNotifications) return;
    const isStillHere = joinVisit();
    const planned = await planAllowed();
    if (!areSet) await cancelAll();
    const scheduled = await listScheduledNotifications();
    const { toCancel, toSchedule } = diffReminders(planned, scheduled, kind);
    if (!isStillHere()) return;

    await cancelScheduledNotifications(toCancel);
    for (const reminder of toSchedule) {
      if (!isStillHere()) return;
      const { id, date } = reminder;
      const zoneOffset = date.getTimezoneOffset();
      const data = { kind, clubId: reminder.clubId, zoneOffset, ...toData(reminder) };
      await scheduleLocalNotification({ id, date, channelId, data, ...word(reminder) });
      // The sign-out may have cancelled all others while this one was on its way.
      if (!isStillHere()) await cancelScheduledNotifications([id]);
    }
    areSet = true;
  }

  /** What is asked for during a run comes after it, once, in the words of whoever asked last. */
  function sync(word: Wording): Promise<void> {
    if (running) {
      nextWording = word;
      return running;
    }
    running = run(word).finally(() => {
      running = null;
      const next = nextWording;
      nextWording = null;
      if (next) sync(next).catch(() => undefined);
    });
    return running;
  }

  async function cancelAll(): Promise<void> {
    const scheduled = await listScheduledNotifications();
    await cancelScheduledNotifications(diffReminders([], scheduled, kind).toCancel);
  }
  onSignedOut(() => void cancelAll().catch(() => undefined));

  return sync;
}

export const syncMeetingReminders = createReminderSync<PlannedMeetingReminder>({
  kind: MEETING_REMINDER_KIND,
  channelId: MEETINGS_CHANNEL,
  preference: "hasMeetingReminders",
  plan: async () =>
    planMeetingReminders((await getMyUpcomingMeetings()).map(toReminderMeeting), new Date()),
  toData: ({ meetingId }) => ({ meetingId }),
});

export const syncSectionReminders = createReminderSync<PlannedSectionReminder>({
  kind: SECTION_REMINDER_KIND,
  channelId: SECTIONS_CHANNEL,
  preference: "hasSectionReminders",
  plan: async () => planSectionReminders(await getMySectionReminders(), new Date()),
  toData: ({ sharedReadId }) => ({ sharedReadId }),
});

export const syncPollReminders = createReminderSync<PlannedPollReminder>({
  kind: POLL_REMINDER_KIND,
  channelId: MEETINGS_CHANNEL,
  preference: "hasClubAnnouncementPushes",
  plan: async () => planPollReminders(await getMyPollReminders(), new Date()),
  toData: ({ pollId }) => ({ pollId }),
});

function toReminderMeeting(meeting: MyUpcomingMeeting): ReminderMeeting {
  return {
    id: meeting.id,
    clubId: meeting.club_id,
    clubName: meeting.clubs?.name ?? null,
    title: meeting.title,
    startsAt: meeting.starts_at,
    isCancelled: meeting.cancelled_at !== null,
    myResponse: meeting.club_event_rsvps[0]?.response ?? null,
  };
}
