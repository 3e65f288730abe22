import type { TFunction } from "i18next";

const MAX_SHOWN = 99;

/** What stands on a tab's badge; none for 0. */
export function getBadgeText(count: number): number | string | undefined {
  if (count <= 0) return undefined;
  return count > MAX_SHOWN ? `${MAX_SHOWN}+` : count;
}

interface TabCount {
  title: string;
  count: number;
  formatNumber: (count: number) => string;
}

/** What a screen reader says of a tab: the whole count, also where the badge is too small for it. */
export function getTabLabel(t: TFunction, { title, count, formatNumber }: TabCount): string {
  return count > 0 ? t("tabs.withBadge", { title, count, number: formatNumber(count) }) : title;
}
