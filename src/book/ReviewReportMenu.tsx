import { useTranslation } from "react-i18next";

import { ReportMenu } from "@/crash/ReportMenu";
import { reportReview } from "@/crash/reports";
import { nameOrUsername } from "@/people/person";

import type { BookReview } from "./bookReviews";

interface ReviewReportMenuProps {
  review: BookReview;
  workId: string;
  onClose: () => void;
  onSent: () => void;
}

/** The options of another reader's review. Drawn only while it is open. */
export function ReviewReportMenu({ review, workId, onClose, onSent }: ReviewReportMenuProps) {
  const { t } = useTranslation();
  return (
    <ReportMenu
      title={t("safety.report.reviewOptions", { name: nameOrUsername(review.author) })}
      actionLabel={t("safety.report.review")}
      reasonsTitle={t("safety.report.reviewTitle")}
      onReport={(reason) => reportReview(review.author.id, workId, reason)}
      onClose={onClose}
      onSent={onSent}
    />
  );
}
