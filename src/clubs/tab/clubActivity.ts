import type { TFunction } from "i18next";

import { daysUntil, formatShortDate, toIsoDay } from "@/ui/days";

/** From here on the date says more. */
const RELATIVE_ACTIVITY_DAYS = 6;

/** How long ago something last happened in a club, by the reader's own calendar. */
export function describeActivity(
  t: TFunction,
  lastActiveAt: string,
  locale: string,
  now: Date,
): string {
  const days = daysUntil(toIsoDay(now), toIsoDay(new Date(lastActiveAt)));
  if (days <= 0) return t("clubs.directory.activeToday");
  if (days === 1) return t("clubs.directory.activeYesterday");
  if (days <= RELATIVE_ACTIVITY_DAYS) return t("clubs.directory.activeDaysAgo", { count: days });
  return t("clubs.directory.activeOn", { date: formatShortDate(lastActiveAt, locale, now) });
}
