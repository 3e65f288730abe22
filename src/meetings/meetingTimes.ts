import { useTranslation } from "@/backend/i18n";
import { formatDate, formatRelativeDays } from "@/ui/days";
import { useFormatLocale } from "@/ui/formatLocale";
import { useNow } from "@/ui/now";

import { getDaysUntil } from "./meetingRules";

/** "Thursday 7:30 PM". */
export function formatMeetingWeekday(startsAt: string, locale: string): string {
  return formatDate(startsAt, locale, "weekdayTime");
}

/** "today", "tomorrow", "in 3 days". */
export function useMeetingDay(startsAt: string): string {
  const { t } = useTranslation();
  const locale = useFormatLocale();
  const days = useNow((now) => getDaysUntil(startsAt, now));
  const relative = formatRelativeDays(days, locale);
  if (relative) return relative;
  if (days <= 0) return t("clubs.meetings.today");
  if (days === 1) return t("clubs.meetings.tomorrow");
  return t("clubs.meetings.inDays", { count: days });
}

export function getDeviceTimeZone(): string {
  try {
    return Intl.DateTimeFormat().resolvedOptions().timeZone || "UTC";
  } catch {
    return "UTC";
  }
}

/** A meeting stays in the zone in which it was planned, wherever it is edited. */
export function chooseMeetingTimeZone(
  storedZone: string | null | undefined,
  deviceZone: string,
): string {
  return storedZone || deviceZone;
}

/** "Buenos Aires" for "America/Argentina/Buenos_Aires". */
export function getTimeZoneCity(zone: string): string {
  return zone.slice(zone.lastIndexOf("/") + 1).replaceAll("_", " ");
}

/** When the meeting begins where it was planned; null where clocks are the reader's own. */
export function getClubTime(
  meeting: { starts_at: string; time_zone: string | null },
  locale: string,
): { time: string; city: string } | null {
  const { starts_at: startsAt, time_zone: timeZone } = meeting;
  if (!timeZone || timeZone === getDeviceTimeZone()) return null;
  try {
    const format = { hour: "numeric", minute: "2-digit", timeZone } as const;
    const time = new Date(startsAt).toLocaleTimeString(locale, format);
    return { time, city: getTimeZoneCity(timeZone) };
  } catch {
    // The phone doesn't know every zone that the database knows.
    return null;
  }
}
