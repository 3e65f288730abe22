import { useState } from "react";

import { useTranslation } from "@/backend/i18n";
import { ReportForm } from "@/safety/ReportForm";
import { Card } from "@/ui/Card";
import { InlinePrompt } from "@/ui/InlinePrompt";

import { reportUser } from "./relationships";

interface ReportPersonFormProps {
  userId: string;
  username: string;
  onDone: () => void;
  /** Offered once the report is sent. */
  onBlock: () => void;
  isBlocking: boolean;
}

export function ReportPersonForm(props: ReportPersonFormProps) {
  const { userId, username, onDone, onBlock, isBlocking } = props;
  const { t } = useTranslation();
  const [isSent, setIsSent] = useState(false);

  if (isSent) {
    return (
      <InlinePrompt
        message={t("safety.report.sent")}
        primaryLabel={t("safety.report.alsoBlock", { username })}
        onPrimary={onBlock}
        secondaryLabel={t("safety.report.done")}
        onSecondary={onDone}
        isBusy={isBlocking}
      />
    );
  }
  return (
    <Card>
      <ReportForm
        id={userId}
        title={t("profile.report.title", { username })}
        onSubmit={(reason, details) => reportUser(userId, reason, details)}
        onSent={() => setIsSent(true)}
        onCancel={onDone}
      />
    </Card>
  );
}
