import { useState } from "react";
import { useTranslation } from "react-i18next";

import { ReportForm } from "@/safety/ReportForm";
import { Button } from "@/ui/Button";
import { PoliteNote } from "@/ui/PoliteNote";

import { reportUser } from "./relationships";

interface ReportPersonFormProps {
  userId: string;
  username: string;
  onDone: () => void;
  /** Offered once the report is sent. */
  onBlock?: () => void;
  isBlocking?: boolean;
}

export function ReportPersonForm({
  userId,
  username,
  onDone,
  onBlock,
  isBlocking = false,
}: ReportPersonFormProps) {
  const { t } = useTranslation();
  const [isSent, setIsSent] = useState(false);

  if (!isSent) {
    return (
      <ReportForm
        title={t("profile.report.title", { username })}
        onSubmit={async (reason, details) => {
          await reportUser(userId, reason, details);
          setIsSent(true);
        }}
        onCancel={onDone}
      />
    );
  }
  return (
    <>
      <PoliteNote>{t("safety.report.sent")}</PoliteNote>
      {onBlock && (
        <Button
          label={t("safety.report.alsoBlock", { username })}
          loading={isBlocking}
          onPress={onBlock}
        />
      )}
      <Button
        label={t("safety.report.done")}
        variant="secondary"
        disabled={isBlocking}
        onPress={onDone}
      />
    </>
  );
}
