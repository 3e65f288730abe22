import { useEffect } from "react";
import { useTranslation } from "react-i18next";
import { StyleSheet, View } from "react-native";

import { ifReadable } from "@/backend/calls";
import { getReadingPercents } from "@/library/progress";
import { formatProgressPercent } from "@/library/progressRules";
import { getReadingStatus } from "@/library/readingStatus";
import { onReadingScheduleChanged } from "@/library/scheduleEvents";
import { getClubBookSchedule } from "@/meetings/schedule/schedules";
import { useFormatLocale } from "@/ui/formatLocale";
import { useLoad } from "@/ui/hooks";
import { ProgressBar } from "@/ui/ProgressBar";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";

const TEXTS = {
  not_started: "library.myStatus.notStarted",
  finished: "library.myStatus.finished",
  did_not_finish: "library.myStatus.stopped",
} as const;

interface MyBookStatusProps {
  workId: string;
  clubBookId: string;
}

/** Where the club's schedule has sections end; none when that can't be had. */
async function getSectionEnds(clubBookId: string): Promise<number[]> {
  const schedule = await ifReadable(() => getClubBookSchedule(clubBookId));
  return schedule?.sections.map(({ throughPercent }) => throughPercent) ?? [];
}

/** Where the reader stands with the club's book; nothing until that is known. */
export function MyBookStatus({ workId, clubBookId }: MyBookStatusProps) {
  const { t } = useTranslation();
  const locale = useFormatLocale();
  const { data, reload } = useLoad(
    () =>
      Promise.all([
        getReadingStatus(workId),
        getReadingPercents([workId]),
        getSectionEnds(clubBookId),
      ]),
    [workId, clubBookId],
  );
  useEffect(() => onReadingScheduleChanged(() => void reload()), [reload]);
  if (!data) return null;

  const [status, { [workId]: percent }, sectionEnds] = data;
  if (status !== "reading") {
    return (
      <ThemedText type="small" themeColor="textSecondary">
        {t(TEXTS[status])}
      </ThemedText>
    );
  }
  return (
    <View style={styles.progress}>
      {percent !== undefined && (
        <ProgressBar
          percent={percent}
          label={t("library.myStatus.progressLabel")}
          marks={sectionEnds}
          isThin
        />
      )}
      <ThemedText type="small" themeColor="accent">
        {percent === undefined
          ? t("library.myStatus.reading")
          : t("library.myStatus.readingPercent", {
              percent: formatProgressPercent(percent, locale),
            })}
      </ThemedText>
    </View>
  );
}

const styles = StyleSheet.create({ progress: { gap: Spacing.one, paddingTop: Spacing.one } });
