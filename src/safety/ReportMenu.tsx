import Flag from "lucide-react-native/icons/flag";
import { useState } from "react";

import { useTranslation } from "@/backend/i18n";
import { ActionMenu } from "@/ui/ActionMenu";
import { useAction } from "@/ui/hooks";

import { REPORT_REASONS, type ReportReason } from "./reports";

interface ReportMenuProps {
  /** What is reported, such as a list's name. Without it the menu begins with the reasons. */
  title?: string;
  /** The row that leads to the reasons, such as "Report list". */
  actionLabel?: string;
  /** "Why are you reporting this list?" */
  reasonsTitle: string;
  onReport: (reason: ReportReason) => Promise<void>;
  onClose: () => void;
  /** The report is on its way; the page thanks for it. */
  onSent: () => void;
}

/** Reports without details: one tap on a reason sends them. Drawn only while it is open. */
export function ReportMenu(props: ReportMenuProps) {
  const { t } = useTranslation();
  const [isChoosing, setIsChoosing] = useState(props.title === undefined);
  const report = useAction(props.onReport);

  if (!isChoosing) {
    return (
      <ActionMenu
        visible
        title={props.title ?? ""}
        actions={[
          { label: props.actionLabel ?? "", icon: Flag, onPress: () => setIsChoosing(true) },
        ]}
        onClose={props.onClose}
      />
    );
  }
  return (
    <ActionMenu
      visible
      title={props.reasonsTitle}
      actions={REPORT_REASONS.map((reason) => ({
        label: t(`safety.report.reasons.${reason}`),
        onPress: async () => {
          if (await report.run(reason)) props.onSent();
        },
      }))}
      isBusy={report.isBusy}
      error={report.error}
      onClose={() => {
        if (!report.isBusy) props.onClose();
      }}
    />
  );
}
