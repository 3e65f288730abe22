import { useTranslation } from "react-i18next";
import { StyleSheet, View } from "react-native";

import type { ProgressUnit } from "@/library/progressRules";
import { Button } from "@/ui/Button";
import { Chip } from "@/ui/Chip";
import { ErrorText } from "@/ui/ErrorText";
import { TextField } from "@/ui/TextField";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";

import { useBookPage } from "../bookPage";
import { PROGRESS_KEYBOARDS } from "./progressForm";

/** What stands around the fields for each unit. A percent needs no total. */
const UNITS = {
  page: {
    label: "book.progress.unitPage",
    field: "book.progress.pageField",
    placeholder: undefined,
    total: { label: "book.progress.totalField", placeholder: undefined },
    hint: "book.progress.totalHint",
  },
  percent: {
    label: "book.progress.unitPercent",
    field: "book.progress.percentField",
    placeholder: undefined,
    total: null,
    hint: null,
  },
  time: {
    label: "book.progress.unitTime",
    field: "book.progress.timeField",
    placeholder: "5:20",
    total: { label: "book.progress.lengthField", placeholder: "11:30" },
    hint: "book.progress.timeHint",
  },
} as const;

export function ProgressEditor() {
  const { t } = useTranslation();
  const { unit, form, saving, close } = useBookPage().progress;
  const texts = UNITS[unit];
  const fieldProps = {
    keyboardType: PROGRESS_KEYBOARDS[unit],
    readOnly: saving.isBusy,
    onSubmitEditing: () => void saving.run(),
    selectTextOnFocus: true,
  };
  return (
    <View style={styles.editor}>
      <UnitChoice />
      <View style={styles.hinted}>
        <View style={styles.fields}>
          <View style={styles.field}>
            <TextField
              {...fieldProps}
              label={t(texts.field)}
              placeholder={texts.placeholder}
              value={form.values.value}
              onChangeText={(value) => form.change({ value })}
              autoFocus
            />
          </View>
          {texts.total && (
            <View style={styles.field}>
              <TextField
                {...fieldProps}
                label={t(texts.total.label)}
                placeholder={texts.total.placeholder}
                value={form.values.total}
                onChangeText={(total) => form.change({ total })}
              />
            </View>
          )}
        </View>
        {texts.hint && (
          <ThemedText type="small" themeColor="textSecondary">
            {t(texts.hint)}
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
        onPress={close}
      />
    </View>
  );
}

function UnitChoice() {
  const { t } = useTranslation();
  const { unit, changeUnit, saving } = useBookPage().progress;
  return (
    <View role="radiogroup" aria-label={t("book.progress.trackBy")} style={styles.units}>
      {(Object.keys(UNITS) as ProgressUnit[]).map((choice) => (
        <Chip
          key={choice}
          label={t(UNITS[choice].label)}
          role="radio"
          isSelected={choice === unit}
          disabled={saving.isBusy}
          onPress={() => changeUnit(choice)}
        />
      ))}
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
