import { callRpc, dataOf, requireUserId } from "@/backend/calls";
import { supabase } from "@/backend/client";
import { isRecord, listOf, numberFrom } from "@/backend/readers";
import { parseSections, type ScheduleSection } from "@/meetings/schedule/sections";

/** What the reader wants to hear of. */
export interface NotificationPreferences {
  hasMessagePushes: boolean;
  hasFriendPushes: boolean;
  hasMeetingReminders: boolean;
  /** Also for a club's polls, and the reminders of them. */
  hasClubAnnouncementPushes: boolean;
  hasSectionReminders: boolean;
}

export const DEFAULT_NOTIFICATION_PREFERENCES: NotificationPreferences = {
  hasMessagePushes: true,
  hasFriendPushes: true,
  hasMeetingReminders: true,
  hasClubAnnouncementPushes: true,
  hasSectionReminders: true,
};

/** A club read with days by which its sections are due. */
export interface ReminderRead {
  sharedReadId: string;
  clubId: string;
  clubName: string;
  /** How far the reader is in the book, in percent. */
  myPosition: number;
  sections: ScheduleSection[];
}

export async function getNotificationPreferences(): Promise<NotificationPreferences> {
  const userId = await requireUserId();
  const reply = await supabase
    .from("notification_preferences")
    .select(
      `has_message_pushes,has_friend_pushes,has_meeting_reminders,has_club_announcement_pushes,
       has_section_reminders`,
    )
    .eq("user_id", userId)
    .maybeSingle();
  const row = dataOf(reply);
  if (!row) return DEFAULT_NOTIFICATION_PREFERENCES;
  return {
    hasMessagePushes: row.has_message_pushes,
    hasFriendPushes: row.has_friend_pushes,
    hasMeetingReminders: row.has_meeting_reminders,
    hasClubAnnouncementPushes: row.has_club_announcement_pushes,
    hasSectionReminders: row.has_section_reminders,
  };
}

export async function saveNotificationPreferences(
  preferences: NotificationPreferences,
): Promise<void> {
  const userId = await requireUserId();
  dataOf(
    await supabase.from("notification_preferences").upsert({
      user_id: userId,
      has_message_pushes: preferences.hasMessagePushes,
      has_friend_pushes: preferences.hasFriendPushes,
      has_meeting_reminders: preferences.hasMeetingReminders,
      has_club_announcement_pushes: preferences.hasClubAnnouncementPushes,
      has_section_reminders: preferences.hasSectionReminders,
    }),
  );
}

export async function registerPushDevice(token: string, platform: "android"): Promise<void> {
  await callRpc("register_push_device", { p_token: token, p_platform: platform });
}

export async function unregisterPushDevice(token: string): Promise<void> {
  await callRpc("unregister_push_device", { p_token: token });
}

export async function getMySectionReminders(): Promise<ReminderRead[]> {
  return parseReminderReads(await callRpc("get_my_section_reminders"));
}

export function parseReminderReads(reply: unknown): ReminderRead[] {
  return listOf(reply, (item) => {
    if (!isRecord(item)) return null;
    const { sharedReadId, clubId, clubName, myPosition, sections } = item;
    if (typeof sharedReadId !== "string" || typeof clubId !== "string") return null;
    if (typeof clubName !== "string") return null;
    return {
      sharedReadId,
      clubId,
      clubName,
      myPosition: numberFrom(myPosition) ?? 0,
      sections: parseSections(sections),
    };
  });
}
