import { useState } from "react";
import { useTranslation } from "react-i18next";
import { StyleSheet, View } from "react-native";

import { Button, type IconComponent } from "@/ui/Button";
import { ChipChoice } from "@/ui/ChipChoice";
import { ErrorText } from "@/ui/ErrorText";
import { useAction } from "@/ui/hooks";
import { TextField } from "@/ui/TextField";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";

import { REPORT_REASONS, type ReportReason } from "./reports";

interface ReportFormProps {
  title: string;
  onSubmit: (reason: ReportReason, details: string) => Promise<void>;
  onCancel: () => void;
  submitLabel?: string;
  submitIcon?: IconComponent;
  detailsMaxLength?: number;
  isBusy?: boolean;
}

/** For reports that carry details. What follows a sent one is its caller's. */
export function ReportForm({
  title,
  onSubmit,
  onCancel,
  submitLabel,
  submitIcon,
  detailsMaxLength = 1000,
  isBusy: isCallerBusy = false,
}: ReportFormProps) {
  const { t } = useTranslation();
  const [reason, setReason] = useState<ReportReason | null>(null);
  const [details, setDetails] = useState("");
  const send = useAction(async () => {
    if (reason) await onSubmit(reason, details);
  });
  const isBusy = isCallerBusy || send.isBusy;

  return (
    <View style={styles.form}>
      <ThemedText type="smallBold">{title}</ThemedText>
      <ChipChoice
        label={title}
        options={REPORT_REASONS}
        nameOf={(option) => t(`safety.report.reasons.${option}`)}
        value={reason}
        onChange={(option) => {
          if (!isBusy) setReason(option);
        }}
      />
      <TextField
        label={t("safety.report.details")}
        value={details}
        onChangeText={setDetails}
        maxLength={detailsMaxLength}
        editable={!isBusy}
        multiline
      />
      <ErrorText message={send.error} />
      <Button
        label={submitLabel ?? t("safety.report.submit")}
        icon={submitIcon}
        onPress={send.run}
        disabled={!reason}
        loading={isBusy}
        testID="report-submit"
      />
      <Button
        label={t("common.cancel")}
        variant="secondary"
        onPress={onCancel}
        disabled={isBusy}
        testID="report-cancel"
      />
    </View>
  );
}

const styles = StyleSheet.create({ form: { gap: Spacing.three } });
