import Plus from "lucide-react-native/icons/plus";
import { useState } from "react";
import { useTranslation } from "react-i18next";
import { StyleSheet, View } from "react-native";

import type { ReadingProgress } from "@/library/progress";
import {
  formatProgressPercent,
  getProgressPercent,
  getProgressTotal,
  type ProgressUpdate,
} from "@/library/progressRules";
import { Button } from "@/ui/Button";
import { formatDay } from "@/ui/days";
import { useFormatLocale } from "@/ui/formatLocale";
import { InlinePrompt } from "@/ui/InlinePrompt";
import { LoadingIndicator } from "@/ui/LoadingIndicator";
import { ProgressBar } from "@/ui/ProgressBar";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";

import { useMinutesText } from "./durationTexts";
import { ProgressEditor } from "./ProgressEditor";
import { ProgressHistory } from "./ProgressHistory";
import { ReadingTimer } from "./ReadingTimer";

interface ReadingProgressCardProps {
  workId: string;
  title: string;
  progress: ReadingProgress | null;
  isLoaded: boolean;
  isUnavailable: boolean;
  /** Of the reader's copy, else of the edition that the page shows. */
  editionPageCount: number | null;
  isEditing: boolean;
  onEditingChange: (isEditing: boolean) => void;
  onSave: (update: ProgressUpdate) => Promise<void>;
  onMarkFinished: () => void;
  onHistoryChanged: () => void;
  /** Without it there is no button for a note. */
  onAddNote?: () => void;
}

/** How far the reader is with the book, and what they do about it while they read. */
export function ReadingProgressCard(props: ReadingProgressCardProps) {
  const { progress, isLoaded, isEditing, onEditingChange, onAddNote } = props;
  const { t } = useTranslation();
  const [hasReachedEnd, setHasReachedEnd] = useState(false);
  const total = getProgressTotal(progress, props.editionPageCount);
  const percent = progress && getProgressPercent({ ...progress, totalPages: total.totalPages });
  const progressText = useProgressText(progress, total, percent);

  if (props.isUnavailable) {
    return (
      <ThemedText type="small" themeColor="textSecondary">
        {t("book.progress.unavailable")}
      </ThemedText>
    );
  }
  return (
    <>
      <View style={styles.progress}>
        <ThemedText style={styles.progressText}>
          {progress || isLoaded ? progressText : " "}
        </ThemedText>
        <ProgressBar percent={percent ?? 0} label={t("book.progress.barLabel")} />
      </View>
      {!isEditing && (
        <View style={styles.row}>
          <View style={styles.wide}>
            <Button
              label={t("book.actions.updateProgress")}
              onPress={() => onEditingChange(true)}
            />
          </View>
          {onAddNote && (
            <Button
              label={t("library.notes.addFromReading")}
              accessibilityLabel={t("library.notes.addFromReadingLabel")}
              icon={Plus}
              variant="secondary"
              onPress={onAddNote}
            />
          )}
        </View>
      )}
      {progress?.recordedOn && (
        <Updates
          progress={progress}
          recordedOn={progress.recordedOn}
          onChanged={props.onHistoryChanged}
        />
      )}
      <ReadingTimer
        workId={props.workId}
        title={props.title}
        onStopped={() => onEditingChange(true)}
      />
      {isEditing && !isLoaded && <LoadingIndicator />}
      {isEditing && isLoaded && (
        <ProgressEditor
          progress={progress}
          totalPages={total.totalPages}
          onSave={props.onSave}
          onSaved={(isAtEnd) => {
            onEditingChange(false);
            setHasReachedEnd(isAtEnd);
          }}
          onCancel={() => onEditingChange(false)}
        />
      )}
      {hasReachedEnd && (
        <InlinePrompt
          message={t("book.progress.finishedPrompt")}
          primaryLabel={t("book.actions.markFinished")}
          onPrimary={() => {
            setHasReachedEnd(false);
            props.onMarkFinished();
          }}
          secondaryLabel={t("book.progress.notYet")}
          onSecondary={() => setHasReachedEnd(false)}
        />
      )}
    </>
  );
}

interface UpdatesProps {
  progress: ReadingProgress;
  recordedOn: string;
  onChanged: () => void;
}

function Updates({ progress, recordedOn, onChanged }: UpdatesProps) {
  const { t } = useTranslation();
  const locale = useFormatLocale();
  const [isOpen, setIsOpen] = useState(false);
  return (
    <View>
      <View style={[styles.row, styles.updated]}>
        <ThemedText type="small" themeColor="textSecondary" style={styles.wide}>
          {t("book.progress.updated", { date: formatDay(recordedOn, locale) })}
        </ThemedText>
        <Button
          label={t(`book.progress.history.${isOpen ? "hide" : "show"}`)}
          variant="ghost"
          size="small"
          onPress={() => setIsOpen(!isOpen)}
        />
      </View>
      {isOpen && (
        <View style={styles.history}>
          <ProgressHistory progress={progress} onChanged={onChanged} />
        </View>
      )}
    </View>
  );
}

function useProgressText(
  progress: ReadingProgress | null,
  { totalPages, isEstimated }: ReturnType<typeof getProgressTotal>,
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
  progressText: { fontWeight: 700 },
  row: { flexDirection: "row", alignItems: "center", gap: Spacing.two },
  wide: { flex: 1 },
  // The button's label, not its empty edge, ends with the card's content.
  updated: { marginRight: -Spacing.three, marginVertical: -Spacing.two },
  history: { marginTop: Spacing.three },
});
