import { useState } from "react";
import { useTranslation } from "react-i18next";
import { StyleSheet, View } from "react-native";

import type { TextKey } from "@/backend/i18n";
import type { ReadingProgress } from "@/library/progress";
import {
  minutesToClock,
  parseProgressInput,
  type ProgressProblem,
  type ProgressUnit,
  type ProgressUpdate,
} from "@/library/progressRules";
import { Button } from "@/ui/Button";
import { Chip } from "@/ui/Chip";
import { useUnsavedChanges } from "@/ui/drafts";
import { ErrorText } from "@/ui/ErrorText";
import { useAction } from "@/ui/hooks";
import { TextField, type TextFieldProps } from "@/ui/TextField";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";

/** What the reader reads in, by what they logged. */
export function getProgressUnit({ minutes, percent }: ProgressValue): ProgressUnit {
  if (typeof minutes === "number") return "time";
  return percent === null ? "page" : "percent";
}

type ProgressValue = Pick<ProgressUpdate, "page" | "percent" | "minutes">;

/** The logged value as it is typed. */
export function toProgressInput({ page, percent, minutes }: ProgressValue): string {
  if (typeof minutes === "number") return minutesToClock(minutes);
  return String(percent ?? page ?? "");
}

export function progressProblemKey(unit: ProgressUnit, problem: ProgressProblem): TextKey {
  const isPastEndOfAudio = unit === "time" && problem === "pastEnd";
  return `book.progress.errors.${isPastEndOfAudio ? "pastEndTime" : problem}`;
}

export const PROGRESS_KEYBOARDS = {
  page: "number-pad",
  percent: "decimal-pad",
  time: "numbers-and-punctuation",
} as const satisfies Record<ProgressUnit, TextFieldProps["keyboardType"]>;

const UNITS = [
  { unit: "page", label: "book.progress.unitPage", field: "book.progress.pageField" },
  { unit: "percent", label: "book.progress.unitPercent", field: "book.progress.percentField" },
  { unit: "time", label: "book.progress.unitTime", field: "book.progress.timeField" },
] as const;

interface ProgressEditorProps {
  progress: ReadingProgress | null;
  totalPages: number | null;
  onSave: (update: ProgressUpdate) => Promise<void>;
  onSaved: (isAtEnd: boolean) => void;
  onCancel: () => void;
}

export function ProgressEditor(props: ProgressEditorProps) {
  const { progress, totalPages, onSave, onSaved, onCancel } = props;
  const { t } = useTranslation();
  const [initialValue] = useState(progress ? toProgressInput(progress) : "");
  const [unit, setUnit] = useState(progress ? getProgressUnit(progress) : "page");
  const [value, setValue] = useState(initialValue);
  const [total, setTotal] = useState(getInitialTotal(unit));

  useUnsavedChanges(value !== initialValue || total !== getInitialTotal(unit));

  const saving = useAction(async () => {
    const update = parseProgressInput(unit, value, total);
    if (!update.ok) throw new Error(t(progressProblemKey(unit, update.error)));
    await onSave(update);
    onSaved(update.isAtEnd);
  });

  function getInitialTotal(of: ProgressUnit): string {
    if (of === "time") return progress?.totalMinutes ? minutesToClock(progress.totalMinutes) : "";
    return totalPages ? String(totalPages) : "";
  }

  function changeUnit(next: ProgressUnit) {
    if (next === unit) return;
    setUnit(next);
    setValue("");
    setTotal(getInitialTotal(next));
    saving.clearError();
  }

  const fieldProps = {
    keyboardType: PROGRESS_KEYBOARDS[unit],
    readOnly: saving.isBusy,
    onSubmitEditing: () => void saving.run(),
    selectTextOnFocus: true,
  };
  return (
    <View style={styles.editor}>
      <View role="radiogroup" aria-label={t("book.progress.trackBy")} style={styles.units}>
        {UNITS.map(({ unit: choice, label }) => (
          <Chip
            key={choice}
            label={t(label)}
            role="radio"
            isSelected={choice === unit}
            disabled={saving.isBusy}
            onPress={() => changeUnit(choice)}
          />
        ))}
      </View>
      <View style={styles.hinted}>
        <View style={styles.fields}>
          <View style={styles.field}>
            <TextField
              {...fieldProps}
              label={t(UNITS.find((choice) => choice.unit === unit)?.field ?? UNITS[0].field)}
              placeholder={unit === "time" ? "5:20" : undefined}
              value={value}
              onChangeText={setValue}
              autoFocus
            />
          </View>
          {unit !== "percent" && (
            <View style={styles.field}>
              <TextField
                {...fieldProps}
                label={t(`book.progress.${unit === "time" ? "lengthField" : "totalField"}`)}
                placeholder={unit === "time" ? "11:30" : undefined}
                value={total}
                onChangeText={setTotal}
              />
            </View>
          )}
        </View>
        {unit !== "percent" && (
          <ThemedText type="small" themeColor="textSecondary">
            {t(`book.progress.${unit === "time" ? "timeHint" : "totalHint"}`)}
          </ThemedText>
        )}
      </View>
      <ErrorText message={saving.error} />
      <Button
        label={t("book.progress.save")}
        loading={saving.isBusy}
        onPress={() => void saving.run()}
      />
      <Button
        label={t("book.cancel")}
        variant="secondary"
        disabled={saving.isBusy}
        onPress={onCancel}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  editor: { gap: Spacing.three },
  units: { flexDirection: "row", flexWrap: "wrap", gap: Spacing.two },
  hinted: { gap: Spacing.two },
  // Beside a label of two lines the boxes still stand in one.
  fields: { flexDirection: "row", alignItems: "flex-end", gap: Spacing.two },
  field: { flex: 1 },
});
