import { useState } from "react";
import { StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { useMinutesText } from "@/library/durationTexts";
import { changeProgressEntry, deleteProgressEntry, type ProgressEntry } from "@/library/progress";
import { Button } from "@/ui/Button";
import { ConfirmMenu } from "@/ui/ConfirmMenu";
import { formatDay } from "@/ui/days";
import { FormActions } from "@/ui/FormActions";
import { useFormatLocale } from "@/ui/formatLocale";
import { useAction } from "@/ui/hooks";
import { TextField } from "@/ui/TextField";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { useForm } from "@/ui/useForm";
import { useTheme } from "@/ui/useTheme";

import { useBookPage } from "../bookPage";
import {
  getProgressUnit,
  PROGRESS_KEYBOARDS,
  readProgressForm,
  toProgressInput,
  toTotalInput,
} from "./progressForm";

interface ProgressItemProps {
  entry: ProgressEntry;
  /** Reads the updates again. */
  onChanged: () => Promise<void>;
}

/** One update of the reader's progress, to look at, correct or delete. */
export function ProgressItem({ entry, onChanged }: ProgressItemProps) {
  const { border } = useTheme();
  const { showSaved } = useBookPage();
  const [isEditing, setIsEditing] = useState(false);
  const showChange = () => Promise.all([onChanged(), showSaved()]);
  return (
    <View style={[styles.entry, { borderTopColor: border }]}>
      {isEditing ? (
        <EntryEditor entry={entry} onSaved={showChange} onClose={() => setIsEditing(false)} />
      ) : (
        <EntryLine entry={entry} onEdit={() => setIsEditing(true)} onDeleted={showChange} />
      )}
    </View>
  );
}

interface EntryLineProps {
  entry: ProgressEntry;
  onEdit: () => void;
  onDeleted: () => Promise<unknown>;
}

function EntryLine({ entry, onEdit, onDeleted }: EntryLineProps) {
  const { t } = useTranslation();
  const date = formatDay(entry.recordedOn, useFormatLocale());
  const [isAsking, setIsAsking] = useState(false);
  const deletion = useAction(async () => {
    await deleteProgressEntry(entry.id);
    await onDeleted();
  });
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
        onPress={() => {
          deletion.clearError();
          setIsAsking(true);
        }}
      />
      <ConfirmMenu
        visible={isAsking}
        title={t("book.progress.history.deleteConfirm", { date })}
        confirmLabel={t("book.progress.history.delete")}
        onConfirm={() => void deletion.run()}
        onClose={() => setIsAsking(false)}
        isBusy={deletion.isBusy}
        error={deletion.error}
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
  onSaved: () => Promise<unknown>;
  onClose: () => void;
}

function EntryEditor({ entry, onSaved, onClose }: EntryEditorProps) {
  const { t } = useTranslation();
  const date = formatDay(entry.recordedOn, useFormatLocale());
  const { progress } = useBookPage().progress;
  const unit = getProgressUnit(entry);
  const form = useForm({
    initial: { value: toProgressInput(entry) },
    async send({ values }) {
      // The reader's own end of this read, which a correction may not pass either.
      const ownPages = progress?.isTotalEstimated ? null : (progress?.totalPages ?? null);
      const total = toTotalInput(unit, progress, ownPages);
      const { page, percent, minutes = null } = readProgressForm({ unit, ...values, total });
      await changeProgressEntry(entry.id, { page, percent, minutes });
      await onSaved();
    },
    onSent: onClose,
  });

  return (
    <View style={styles.editor}>
      <TextField
        label={t("book.progress.history.editLabel", { date })}
        {...form.field("value")}
        helperText={unit === "time" ? t("book.progress.timeHint") : null}
        keyboardType={PROGRESS_KEYBOARDS[unit]}
        onSubmitEditing={form.submit}
        autoFocus
      />
      <FormActions
        label={t("book.progress.history.save")}
        saving={form}
        onSave={form.submit}
        onCancel={onClose}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  entry: { borderTopWidth: 1, paddingVertical: Spacing.two },
  // The last button's label, not its empty edge, ends with the card's content.
  line: { flexDirection: "row", alignItems: "center", marginRight: -Spacing.three },
  text: { flex: 1 },
  editor: { gap: Spacing.two, paddingVertical: Spacing.two },
});
