import { StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { Button, type IconComponent } from "@/ui/Button";
import { ChipChoice } from "@/ui/ChipChoice";
import { ErrorText } from "@/ui/ErrorText";
import { TextField } from "@/ui/TextField";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { useForm } from "@/ui/useForm";

import { REPORT_REASONS, type ReportReason } from "./reports";

interface ReportFormProps {
  /** Of what is reported. What was typed about it stays until it is sent or given up. */
  id: string;
  title: string;
  onSubmit: (reason: ReportReason, details: string) => Promise<void>;
  onSent: () => void;
  onCancel: () => void;
  submitLabel?: string;
  submitIcon?: IconComponent;
  detailsMaxLength?: number;
}

/** For reports that carry details. What follows a sent one is its caller's. */
export function ReportForm({
  id,
  title,
  onSubmit,
  onSent,
  onCancel,
  submitLabel,
  submitIcon,
  detailsMaxLength = 1000,
}: ReportFormProps) {
  const { t } = useTranslation();
  const form = useForm({
    key: `new report ${id}`,
    initial: { reason: null as ReportReason | null, details: "" },
    async send({ values }) {
      if (values.reason) await onSubmit(values.reason, values.details);
    },
    onSent,
  });
  const { reason } = form.values;

  return (
    <View style={styles.form}>
      <ThemedText type="smallBold">{title}</ThemedText>
      <ChipChoice
        label={title}
        options={REPORT_REASONS}
        nameOf={(option) => t(`safety.report.reasons.${option}`)}
        value={reason}
        onChange={(option) => form.change({ reason: option })}
      />
      <TextField
        label={t("safety.report.details")}
        {...form.field("details")}
        maxLength={detailsMaxLength}
        multiline
      />
      <ErrorText message={form.error} />
      <Button
        label={submitLabel ?? t("safety.report.submit")}
        icon={submitIcon}
        onPress={form.submit}
        disabled={!reason}
        loading={form.isBusy}
        testID="report-submit"
      />
      <Button
        label={t("common.cancel")}
        variant="secondary"
        onPress={() => {
          form.clear();
          onCancel();
        }}
        disabled={form.isBusy}
        testID="report-cancel"
      />
    </View>
  );
}

const styles = StyleSheet.create({ form: { gap: Spacing.three } });
