import { StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import type { ProgressUnit } from "@/library/progressRules";
import { Button } from "@/ui/Button";
import { ChipChoice } from "@/ui/ChipChoice";
import { ErrorText } from "@/ui/ErrorText";
import { FormQuestion } from "@/ui/FormQuestion";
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
  const { unit, changeUnit, form, close } = useBookPage().progress;
  const texts = UNITS[unit];
  const fieldProps = {
    keyboardType: PROGRESS_KEYBOARDS[unit],
    onSubmitEditing: form.submit,
    selectTextOnFocus: true,
  };
  return (
    <View style={styles.editor}>
      <ChipChoice
        label={t("book.progress.trackBy")}
        options={Object.keys(UNITS) as ProgressUnit[]}
        nameOf={(choice) => t(UNITS[choice].label)}
        value={unit}
        onChange={changeUnit}
        disabled={form.isBusy}
      />
      <View style={styles.hinted}>
        <View style={styles.fields}>
          <View style={styles.field}>
            <TextField
              {...fieldProps}
              label={t(texts.field)}
              placeholder={texts.placeholder}
              {...form.field("value")}
              autoFocus
            />
          </View>
          {texts.total && (
            <View style={styles.field}>
              <TextField
                {...fieldProps}
                label={t(texts.total.label)}
                placeholder={texts.total.placeholder}
                {...form.field("total")}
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
      <ErrorText message={form.error} />
      <FormQuestion form={form}>
        <Button label={t("book.progress.save")} loading={form.isBusy} onPress={form.submit} />
        <Button
          label={t("book.cancel")}
          variant="secondary"
          disabled={form.isBusy}
          onPress={close}
        />
      </FormQuestion>
    </View>
  );
}

const styles = StyleSheet.create({
  editor: { gap: Spacing.three },
  hinted: { gap: Spacing.two },
  // Beside a label of two lines the boxes still stand in one.
  fields: { flexDirection: "row", alignItems: "flex-end", gap: Spacing.two },
  field: { flex: 1 },
});
