import { StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { useMinutesText } from "@/library/durationTexts";
import type { ReadingProgress } from "@/library/progress";
import {
  formatProgressPercent,
  getProgressPercent,
  type getProgressTotal,
} from "@/library/progressRules";
import { useFormatLocale } from "@/ui/formatLocale";
import { ProgressBar } from "@/ui/ProgressBar";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";

interface ProgressLineProps {
  /** Null when nothing is logged yet. */
  progress: ReadingProgress | null;
  total: ReturnType<typeof getProgressTotal>;
}

/** How far the reader is, in words and as a bar. */
export function ProgressLine({ progress, total }: ProgressLineProps) {
  const { t } = useTranslation();
  const percent = progress && getProgressPercent({ ...progress, totalPages: total.totalPages });
  return (
    <View style={styles.progress}>
      <ThemedText style={styles.text}>{useProgressText(progress, total, percent)}</ThemedText>
      <ProgressBar percent={percent ?? 0} label={t("book.progress.barLabel")} />
    </View>
  );
}

function useProgressText(
  progress: ReadingProgress | null,
  { totalPages, isEstimated }: ProgressLineProps["total"],
  percentRead: number | null,
): string {
  const { t } = useTranslation();
  const locale = useFormatLocale();
  const toMinutesText = useMinutesText();
  const { page = null, minutes = null, totalMinutes = null } = progress ?? {};
  const percent = percentRead === null ? null : formatProgressPercent(percentRead, locale);

  if (minutes !== null) {
    const time = toMinutesText(minutes);
    if (!totalMinutes || !percent) return t("book.progress.timeOnly", { time });
    return t("book.progress.timeOfTotal", { time, total: toMinutesText(totalMinutes), percent });
  }
  if (page !== null) {
    const shownPage = page.toLocaleString(locale);
    if (!totalPages || !percent) return t("book.progress.pageOnly", { page: shownPage });
    return t(`book.progress.${isEstimated ? "pageOfAboutTotal" : "pageOfTotal"}`, {
      page: shownPage,
      total: totalPages.toLocaleString(locale),
      percent,
    });
  }
  return percent ? t("book.progress.percentRead", { percent }) : t("book.progress.none");
}

const styles = StyleSheet.create({
  progress: { gap: Spacing.two },
  text: { fontWeight: 700 },
});
