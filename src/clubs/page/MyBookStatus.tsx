import { useEffect } from "react";
import { StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { getReadingPercents } from "@/library/progress";
import { formatProgressPercent } from "@/library/progressRules";
import { getReadingStatus } from "@/library/readingStatus";
import { onReadingScheduleChanged } from "@/library/scheduleEvents";
import type { ClubRead } from "@/rafts/records";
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
  /** Null until it is known. */
  read: ClubRead | null;
}

/** Where the reader stands with the club's book; nothing until that is known. */
export function MyBookStatus({ workId, read }: MyBookStatusProps) {
  const { t } = useTranslation();
  const locale = useFormatLocale();
  const { data, reload } = useLoad(
    () => Promise.all([getReadingStatus(workId), getReadingPercents([workId])]),
    [workId],
  );
  useEffect(() => onReadingScheduleChanged(() => void reload()), [reload]);
  if (!data) return null;

  const [ownStatus, { [workId]: ownPercent }] = data;
  // Without a read of their own, their place with the club tells.
  const place = read?.myPosition || undefined;
  const status =
    ownStatus === "not_started" && place ? (place < 100 ? "reading" : "finished") : ownStatus;
  const percent = ownPercent ?? place;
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
          marks={read?.sections.map(({ throughPercent }) => throughPercent)}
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
