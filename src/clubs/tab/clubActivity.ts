import type { TFunction } from "i18next";

import { formatShortDate } from "@/ui/days";

const DAY_MS = 24 * 60 * 60 * 1000;
/** From here on the date says more. */
const RELATIVE_ACTIVITY_DAYS = 6;

/** How long ago something last happened in a club, by the reader's own calendar. */
export function describeActivity(
  t: TFunction,
  lastActiveAt: string,
  locale: string,
  now = new Date(),
): string {
  const days = Math.round((midnightOf(now) - midnightOf(new Date(lastActiveAt))) / DAY_MS);
  if (days <= 0) return t("clubs.directory.activeToday");
  if (days === 1) return t("clubs.directory.activeYesterday");
  if (days <= RELATIVE_ACTIVITY_DAYS) return t("clubs.directory.activeDaysAgo", { count: days });
  return t("clubs.directory.activeOn", { date: formatShortDate(lastActiveAt, locale, now) });
}

function midnightOf(moment: Date): number {
  return new Date(moment.getFullYear(), moment.getMonth(), moment.getDate()).getTime();
}
