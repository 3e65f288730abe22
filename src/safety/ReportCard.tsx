import Trash2 from "lucide-react-native/icons/trash-2";
import { useState } from "react";
import { StyleSheet, View } from "react-native";

import { type TextKey, useTranslation } from "@/backend/i18n";
import { openProfile } from "@/navigation/navigation";
import { Button } from "@/ui/Button";
import { ButtonRow } from "@/ui/ButtonRow";
import { Card } from "@/ui/Card";
import { ConfirmMenu } from "@/ui/ConfirmMenu";
import { formatMoment } from "@/ui/days";
import { ErrorText } from "@/ui/ErrorText";
import { useFormatLocale } from "@/ui/formatLocale";
import { useAction } from "@/ui/hooks";
import { TextField } from "@/ui/TextField";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { useForm } from "@/ui/useForm";

import { ReportCopyView } from "./ReportCopyView";
import { isTakeDownKind, type Report, resolveReport, takeDownContent } from "./reports";

type Result = "accepted" | "rejected" | "removed";

interface ReportCardProps {
  report: Report;
  onResolved: (result: Result) => void;
}

export function ReportCard({ report, onResolved }: ReportCardProps) {
  const { t } = useTranslation();
  const locale = useFormatLocale();
  const { target, reporter } = report;
  // Kinds of other versions may have their texts too; without one they show as they are.
  const kindKey = `safety.admin.kinds.${report.kind}` as TextKey;

  return (
    <Card>
      <View style={styles.header}>
        <ThemedText type="smallBold">
          {t("safety.admin.kindAndReason", {
            kind: t(kindKey, { defaultValue: report.kind }),
            reason: t(`safety.report.reasons.${report.reason}`),
          })}
        </ThemedText>
        <ThemedText type="small" themeColor="textSecondary">
          {formatMoment(report.createdAt, locale)}
        </ThemedText>
      </View>
      <ReportCopyView kind={report.kind} snapshot={report.snapshot} />
      <ThemedText type="small" themeColor="textSecondary">
        {target
          ? t("safety.admin.about", { username: target.username })
          : t("safety.admin.aboutDeleted")}
      </ThemedText>
      <ThemedText type="small" themeColor="textSecondary">
        {reporter
          ? t("safety.admin.reportedBy", { username: reporter.username })
          : t("safety.admin.reportedByDeleted")}
      </ThemedText>
      {report.details && (
        <>
          <ThemedText type="small" themeColor="textSecondary">
            {t("safety.admin.reporterNote")}
          </ThemedText>
          <ThemedText type="small">{report.details}</ThemedText>
        </>
      )}
      {report.status === "open" ? (
        <ReportActions report={report} onResolved={onResolved} />
      ) : (
        <Resolution report={report} status={report.status} />
      )}
    </Card>
  );
}

function Resolution({ report, status }: { report: Report; status: "accepted" | "rejected" }) {
  const { t } = useTranslation();
  const locale = useFormatLocale();
  if (!report.reviewedAt) return null;

  const date = formatMoment(report.reviewedAt, locale);
  return (
    <>
      <ThemedText type="small">
        {report.reviewer
          ? t(`safety.admin.resolvedBy.${status}`, { username: report.reviewer.username, date })
          : t(`safety.admin.resolvedOn.${status}`, { date })}
      </ThemedText>
      {report.contentRemovedAt && (
        <ThemedText type="smallBold" themeColor="danger">
          {t("safety.admin.takeDown.removedOn", {
            date: formatMoment(report.contentRemovedAt, locale),
          })}
        </ThemedText>
      )}
      {report.resolutionNote && (
        <ThemedText type="small">
          {t("safety.admin.resolutionNote", { note: report.resolutionNote })}
        </ThemedText>
      )}
    </>
  );
}

function ReportActions({ report, onResolved }: ReportCardProps) {
  const { t } = useTranslation();
  // The list is read again after a take-down: what is typed about other reports outlasts that.
  const form = useForm({ key: `report ${report.id}`, initial: { note: "" } });
  const { note } = form.values;
  const [isConfirming, setIsConfirming] = useState(false);
  const [chosen, setChosen] = useState<Result | null>(null);
  const { id, kind, target, reporter } = report;
  const takeDownKind = isTakeDownKind(kind) ? kind : null;

  const act = useAction(async (result: Result) => {
    if (result === "removed") await takeDownContent(kind, report.targetId, note);
    else await resolveReport(id, result, note);
  });

  async function resolve(result: Result) {
    setChosen(result);
    if (!(await act.run(result))) return;
    form.clear();
    setIsConfirming(false);
    onResolved(result);
  }

  return (
    <>
      <TextField
        label={t("safety.admin.note")}
        {...form.field("note")}
        maxLength={500}
        multiline
        readOnly={act.isBusy}
      />
      <ErrorText message={act.error} />
      <ButtonRow>
        <Button
          label={t("safety.admin.markReviewed")}
          size="small"
          onPress={() => void resolve("accepted")}
          disabled={act.isBusy}
          loading={act.isBusy && chosen === "accepted"}
          testID={`admin-report-mark-reviewed-${kind}-by-${reporter?.username ?? "deleted"}`}
        />
        <Button
          label={t("safety.admin.dismiss")}
          variant="secondary"
          size="small"
          onPress={() => void resolve("rejected")}
          disabled={act.isBusy}
          loading={act.isBusy && chosen === "rejected"}
        />
        {takeDownKind && (
          <Button
            label={t(`safety.admin.takeDown.${takeDownKind}`)}
            icon={Trash2}
            variant="secondary"
            size="small"
            onPress={() => {
              act.clearError();
              setIsConfirming(true);
            }}
            disabled={act.isBusy}
            loading={act.isBusy && chosen === "removed"}
          />
        )}
        {target && (
          <Button
            label={t("safety.admin.openProfile", { username: target.username })}
            variant="ghost"
            size="small"
            onPress={() => openProfile(target.username)}
          />
        )}
      </ButtonRow>
      {takeDownKind && (
        <ConfirmMenu
          visible={isConfirming}
          title={t(`safety.admin.takeDown.confirm.${takeDownKind}`)}
          confirmLabel={t(`safety.admin.takeDown.${takeDownKind}`)}
          confirmIcon={Trash2}
          onConfirm={() => void resolve("removed")}
          onClose={() => setIsConfirming(false)}
          isBusy={act.isBusy}
          error={act.error}
        />
      )}
    </>
  );
}

const styles = StyleSheet.create({
  header: {
    flexDirection: "row",
    flexWrap: "wrap",
    justifyContent: "space-between",
    columnGap: Spacing.two,
  },
});
