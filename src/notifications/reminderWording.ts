import { useCallback } from "react";

import { useTranslation } from "@/backend/i18n";
import { formatSectionLabel } from "@/meetings/schedule/sections";
import { formatTime } from "@/ui/days";
import { useFormatLocale } from "@/ui/formatLocale";

import type {
  PlannedMeetingReminder,
  PlannedPollReminder,
  PlannedSectionReminder,
} from "./reminderPlans";
import type { ReminderWording } from "./reminderSyncs";

export function useReminderWording(): ReminderWording<PlannedMeetingReminder> {
  const { t } = useTranslation();
  const locale = useFormatLocale();
  return useCallback(
    ({ title, when, clubName: club, startsAt }) => {
      const time = formatTime(startsAt, locale);
      return {
        title: t(`notifications.meetings.${when}Before`, { title }),
        body: club ? t("notifications.meetings.body", { club, time }) : time,
      };
    },
    [t, locale],
  );
}

export function useSectionReminderWording(): ReminderWording<PlannedSectionReminder> {
  const { t } = useTranslation();
  return useCallback(
    ({ section, clubName }) => {
      const { labelKind, labelFrom, labelTo } = section;
      const isRange = (labelKind === "chapters" || labelKind === "pages") && labelFrom !== labelTo;
      return {
        title: t(`notifications.sections.${isRange ? "dueTodayRange" : "dueToday"}`, {
          section: formatSectionLabel(section, t),
        }),
        body: clubName ?? "",
      };
    },
    [t],
  );
}

export function usePollReminderWording(): ReminderWording<PlannedPollReminder> {
  const { t } = useTranslation();
  const locale = useFormatLocale();
  return useCallback(
    ({ clubName: club, closesAt }) => ({
      title: t("notifications.polls.closesTomorrow", { club }),
      body: t("notifications.polls.body", { time: formatTime(closesAt, locale) }),
    }),
    [t, locale],
  );
}
