import { useState } from "react";

import { allowLostAnswer } from "@/backend/calls";
import { useTranslation } from "@/backend/i18n";
import { notifyClubPollsChanged } from "@/clubs/changes";
import { notifyReadingScheduleChanged } from "@/library/scheduleEvents";
import {
  getNotificationPreferences,
  type NotificationPreferences,
  saveNotificationPreferences,
} from "@/notifications/notificationService";
import { syncMeetingReminders } from "@/notifications/reminderSyncs";
import { useReminderWording } from "@/notifications/reminderWording";
import { useAction, useLoad } from "@/ui/hooks";

type NotificationSetting = keyof NotificationPreferences;

/** Brings the reminders that wait on this phone in line with what the reader wants to hear of. */
export function useReminderUpdates() {
  const wording = useReminderWording();
  return {
    updateMeetings: () => void syncMeetingReminders(wording).catch(() => undefined),
    // These two are heard by what plans the reminders of their kind.
    updateSections: notifyReadingScheduleChanged,
    updatePolls: notifyClubPollsChanged,
  };
}

/** What the reader wants to hear of, with one change at a time. It shows at once. */
export function useNotificationSwitches() {
  const { t } = useTranslation();
  const { updateMeetings, updateSections, updatePolls } = useReminderUpdates();
  const [changed, setChanged] = useState<NotificationSetting | null>(null);
  const stored = useLoad(getNotificationPreferences, [], {
    fallback: t("notifications.settings.loadFailed"),
  });

  const save = useAction(async (setting: NotificationSetting) => {
    if (!stored.data) return;
    const isOn = !stored.data[setting];
    setChanged(setting);
    // All are saved together, and another device may have changed the others since they were read.
    const preferences = { ...(await getNotificationPreferences()), [setting]: isOn };
    await allowLostAnswer(
      () => saveNotificationPreferences(preferences),
      async () => (await getNotificationPreferences())[setting] === isOn,
    );
    stored.update(() => preferences);

    if (setting === "hasMeetingReminders") updateMeetings();
    if (setting === "hasSectionReminders") updateSections();
    if (setting === "hasClubAnnouncementPushes") updatePolls();
  });

  const changing = save.isBusy ? changed : null;
  const { data: preferences, error: loadError, reload } = stored;
  return {
    preferences:
      preferences && changing
        ? { ...preferences, [changing]: !preferences[changing] }
        : preferences,
    loadError,
    reload,
    /** The one whose change is being saved. */
    changing,
    change: save.run,
    /** The one whose change couldn't be saved. */
    failed: save.error ? changed : null,
  };
}
