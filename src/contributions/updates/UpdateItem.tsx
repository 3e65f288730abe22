/*
 * Shows one decision as a card, headed by its outcome, with the book's title beneath and a button
 * to mark it as read while it is unread. The state of marking comes from the screen and is shared
 * by all rows; each row picks out what concerns it by comparing ids.
 */
import { useTranslation } from "@/backend/i18n";
import { Button } from "@/ui/Button";
import { ErrorText } from "@/ui/ErrorText";
import { ThemedText } from "@/ui/ThemedText";

import type { CatalogUpdate } from "../catalogUpdates";
import { FieldDecisions } from "./FieldDecisions";
import { OutcomeCard } from "./OutcomeCard";
import type { MarkRead } from "./useMarkRead";

/**
 * The outcomes a suggestion can have; a cover's outcomes are told apart further down.
 */
const SUGGESTION_DECISIONS = ["accepted", "partly_accepted", "declined"] as const;

interface UpdateItemProps {
  /**
   * Unread as long as its `read_at` is null.
   */
  update: CatalogUpdate;
  reading: MarkRead;
}

/** A decision on a cover or suggestion of the reader's. */
export function UpdateItem({ update, reading }: UpdateItemProps) {
  const { t } = useTranslation();
  const { id, kind, decision, decisions } = update;
  // True for the row that was marked last. It alone shows the spinner or the error, while the
  // buttons of all unread rows are disabled as long as the request runs.
  const isMarked = reading.updateId === id;
  // False for an update of another kind, which then takes its heading from the cover texts, where
  // anything but "approved" reads as rejected.
  const decided = kind === "correction" && SUGGESTION_DECISIONS.find((known) => known === decision);
  const heading = decided
    ? t(`book.corrections.decision.${decided}`)
    : t(decision === "approved" ? "book.covers.approved" : "book.covers.rejected");

  return (
    <OutcomeCard
      title={heading}
      workId={update.work_id}
      reason={update.reason}
      createdAt={update.created_at}
      action={
        update.read_at === null && (
          <>
            <Button
              label={t("book.covers.markRead")}
              variant="ghost"
              size="small"
              onPress={() => void reading.run(id)}
              loading={isMarked && reading.isBusy}
              disabled={reading.isBusy}
            />
            {isMarked && <ErrorText message={reading.error} />}
          </>
        )
      }
    >
      <ThemedText type="small">{update.title}</ThemedText>
      {decided === "partly_accepted" && <FieldDecisions decisions={decisions ?? {}} />}
    </OutcomeCard>
  );
}
