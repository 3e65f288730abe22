import { useState } from "react";
import { useTranslation } from "react-i18next";
import { StyleSheet, View } from "react-native";

import {
  changeProgressEntry,
  deleteProgressEntry,
  getProgressHistory,
  type ProgressEntry,
  type ReadingProgress,
} from "@/library/progress";
import { parseProgressInput } from "@/library/progressRules";
import { Button } from "@/ui/Button";
import { ButtonRow } from "@/ui/ButtonRow";
import { ConfirmMenu } from "@/ui/ConfirmMenu";
import { formatDay } from "@/ui/days";
import { useUnsavedChanges } from "@/ui/drafts";
import { ErrorText } from "@/ui/ErrorText";
import { useFormatLocale } from "@/ui/formatLocale";
import { useAction, useLoad } from "@/ui/hooks";
import { LoadingOrError } from "@/ui/LoadingOrError";
import { TextField } from "@/ui/TextField";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { useTheme } from "@/ui/useTheme";

import { useMinutesText } from "./durationTexts";
import {
  getProgressUnit,
  PROGRESS_KEYBOARDS,
  progressProblemKey,
  toProgressInput,
} from "./ProgressEditor";

interface ProgressHistoryProps {
  progress: ReadingProgress;
  onChanged: () => void;
}

/** Every update of the present read, to correct or delete. */
export function ProgressHistory({ progress, onChanged }: ProgressHistoryProps) {
  const { t } = useTranslation();
  const locale = useFormatLocale();
  const { border } = useTheme();
  const [editingId, setEditingId] = useState<string | null>(null);
  const [deleted, setDeleted] = useState<ProgressEntry | null>(null);
  const {
    data: entries,
    error,
    reload,
  } = useLoad(() => getProgressHistory(progress.readingId), [progress.readingId], {
    fallback: t("book.progress.history.loadFailed"),
    refresh: JSON.stringify(progress),
  });

  async function showChange() {
    await reload();
    onChanged();
  }
  const deleting = useAction(async ({ id }: ProgressEntry) => {
    await deleteProgressEntry(id);
    setDeleted(null);
    await showChange();
  });

  if (error || !entries) return <LoadingOrError error={error} onRetry={reload} />;
  if (entries.length === 0) {
    return (
      <ThemedText type="small" themeColor="textSecondary">
        {t("book.progress.history.empty")}
      </ThemedText>
    );
  }
  return (
    <View>
      {entries.map((entry) => (
        <View key={entry.id} style={[styles.entry, { borderTopColor: border }]}>
          {entry.id === editingId ? (
            <EntryEditor
              entry={entry}
              progress={progress}
              onSaved={() => {
                setEditingId(null);
                return showChange();
              }}
              onCancel={() => setEditingId(null)}
            />
          ) : (
            <EntryLine
              entry={entry}
              onEdit={() => setEditingId(entry.id)}
              onDelete={() => {
                deleting.clearError();
                setDeleted(entry);
              }}
            />
          )}
        </View>
      ))}
      <ConfirmMenu
        visible={deleted !== null}
        title={t("book.progress.history.deleteConfirm", {
          date: deleted ? formatDay(deleted.recordedOn, locale) : "",
        })}
        confirmLabel={t("book.progress.history.delete")}
        onConfirm={() => deleted && void deleting.run(deleted)}
        onClose={() => setDeleted(null)}
        isBusy={deleting.isBusy}
        error={deleting.error}
      />
    </View>
  );
}

interface EntryLineProps {
  entry: ProgressEntry;
  onEdit: () => void;
  onDelete: () => void;
}

function EntryLine({ entry, onEdit, onDelete }: EntryLineProps) {
  const { t } = useTranslation();
  const date = formatDay(entry.recordedOn, useFormatLocale());
  return (
    <View style={styles.line}>
      <View style={styles.text}>
        <ThemedText>{useEntryText(entry)}</ThemedText>
        <ThemedText type="small" themeColor="textSecondary">
          {date}
        </ThemedText>
      </View>
      <Button
        label={t("book.progress.history.edit")}
        accessibilityLabel={t("book.progress.history.editLabel", { date })}
        variant="ghost"
        size="small"
        onPress={onEdit}
      />
      <Button
        label={t("book.progress.history.delete")}
        accessibilityLabel={t("book.progress.history.deleteLabel", { date })}
        variant="ghost"
        size="small"
        onPress={onDelete}
      />
    </View>
  );
}

function useEntryText({ page, percent, minutes }: ProgressEntry): string {
  const { t } = useTranslation();
  const locale = useFormatLocale();
  const toMinutesText = useMinutesText();
  if (minutes !== null) return t("book.progress.timeOnly", { time: toMinutesText(minutes) });
  if (percent === null) {
    return t("book.progress.pageOnly", { page: (page ?? 0).toLocaleString(locale) });
  }
  return t("book.progress.percentRead", {
    percent: (percent / 100).toLocaleString(locale, { style: "percent", maximumFractionDigits: 2 }),
  });
}

interface EntryEditorProps {
  entry: ProgressEntry;
  progress: ReadingProgress;
  onSaved: () => Promise<void>;
  onCancel: () => void;
}

function EntryEditor({ entry, progress, onSaved, onCancel }: EntryEditorProps) {
  const { t } = useTranslation();
  const locale = useFormatLocale();
  const unit = getProgressUnit(entry);
  const [text, setText] = useState(toProgressInput(entry));
  useUnsavedChanges(text !== toProgressInput(entry));

  const saving = useAction(async () => {
    const value = parseProgressInput(unit, text, getOwnTotal(progress, unit));
    if (!value.ok) throw new Error(t(progressProblemKey(unit, value.error)));
    const { page, percent, minutes = null } = value;
    await changeProgressEntry(entry.id, { page, percent, minutes });
    await onSaved();
  });

  return (
    <View style={styles.editor}>
      <TextField
        label={t("book.progress.history.editLabel", {
          date: formatDay(entry.recordedOn, locale),
        })}
        value={text}
        onChangeText={(next) => {
          setText(next);
          saving.clearError();
        }}
        helperText={unit === "time" ? t("book.progress.timeHint") : null}
        keyboardType={PROGRESS_KEYBOARDS[unit]}
        readOnly={saving.isBusy}
        onSubmitEditing={() => void saving.run()}
        autoFocus
      />
      <ErrorText message={saving.error} />
      <ButtonRow>
        <Button
          label={t("book.progress.history.save")}
          size="small"
          loading={saving.isBusy}
          onPress={() => void saving.run()}
        />
        <Button
          label={t("common.cancel")}
          variant="ghost"
          size="small"
          disabled={saving.isBusy}
          onPress={onCancel}
        />
      </ButtonRow>
    </View>
  );
}

/** The end that the reader gave for this read, which a correction may not pass either. */
function getOwnTotal(progress: ReadingProgress, unit: string): string {
  const { totalPages, isTotalEstimated, totalMinutes } = progress;
  const total = unit === "time" ? totalMinutes : isTotalEstimated ? null : totalPages;
  return total ? String(total) : "";
}

const styles = StyleSheet.create({
  entry: { borderTopWidth: 1, paddingVertical: Spacing.two },
  // The last button's label, not its empty edge, ends with the card's content.
  line: { flexDirection: "row", alignItems: "center", marginRight: -Spacing.three },
  text: { flex: 1 },
  editor: { gap: Spacing.two, paddingVertical: Spacing.two },
});
