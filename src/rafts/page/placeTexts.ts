import { useTranslation } from "@/backend/i18n";
import { formatProgressPercent } from "@/library/progressRules";
import { percentToPage } from "@/meetings/schedule/places";
import { useFormatLocale } from "@/ui/formatLocale";

export interface PageCount {
  total: number;
  /** From other editions. */
  isEstimated: boolean;
}

export function useFormatPercent(): (percent: number) => string {
  const locale = useFormatLocale();
  return (percent) => formatProgressPercent(percent, locale);
}

/** The page of a place; null when the book's length isn't known, and before its first page. */
export function pageAt(percent: number, pages: PageCount | null | undefined): number | null {
  return (pages && percentToPage(percent, pages.total)) || null;
}

/** How far a reader is: "Not started", "42%", "Finished". */
export function useStatusText(): (place: number | null) => string {
  const { t } = useTranslation();
  const formatPercent = useFormatPercent();
  return (place) => {
    if (place === null) return t("sharedReads.members.notStarted");
    return isFinished(place) ? t("sharedReads.members.finished") : formatPercent(place);
  };
}

export const isFinished = (place: number | null): boolean => place !== null && place >= 100;
