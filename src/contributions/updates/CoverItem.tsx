/*
 * Shows a cover that the reader has sent as a card with its status and, if there is one, the
 * reviewer's reason.
 */
import { useTranslation } from "@/backend/i18n";
import { ThemedText } from "@/ui/ThemedText";

import type { CoverSubmission } from "../catalogUpdates";
import { OutcomeCard } from "./OutcomeCard";

const STATUSES = ["approved", "rejected"] as const;

/** A cover that the reader has sent. */
export function CoverItem({ submission }: { submission: CoverSubmission }) {
  const { t } = useTranslation();
  // What is neither approved nor rejected reads as pending, "uploading" for instance.
  const status = STATUSES.find((known) => known === submission.status) ?? "pending";
  return (
    <OutcomeCard title={submission.title} workId={submission.work_id} reason={submission.reason}>
      <ThemedText type="small" themeColor="textSecondary">
        {t(`book.covers.${status}`)}
      </ThemedText>
    </OutcomeCard>
  );
}
