import { nameOrUsername, type Person } from "@/account/person";
import { useTranslation } from "@/backend/i18n";
import { ReportMenu } from "@/safety/ReportMenu";
import { reportReview } from "@/safety/reports";

interface ReviewReportMenuProps {
  writer: Person;
  workId: string;
  onClose: () => void;
  onSent: () => void;
}

/** The options of another reader's review. Drawn only while it is open. */
export function ReviewReportMenu({ writer, workId, onClose, onSent }: ReviewReportMenuProps) {
  const { t } = useTranslation();
  return (
    <ReportMenu
      title={t("safety.report.reviewOptions", { name: nameOrUsername(writer) })}
      actionLabel={t("safety.report.review")}
      reasonsTitle={t("safety.report.reviewTitle")}
      onReport={(reason) => reportReview(writer.id, workId, reason)}
      onClose={onClose}
      onSent={onSent}
    />
  );
}
