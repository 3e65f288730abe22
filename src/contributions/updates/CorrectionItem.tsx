/*
 * Shows one of the reader's suggestions as a card: its status, then a line for each suggested
 * field, decided or not.
 */
import { useTranslation } from "@/backend/i18n";
import { ThemedText } from "@/ui/ThemedText";

import type { MyCorrection } from "../corrections/corrections";
import { FieldDecisions } from "./FieldDecisions";
import { OutcomeCard } from "./OutcomeCard";

/**
 * `as const` keeps the literal types, from which the translation key below is built.
 */
const STATUSES = ["accepted", "partly_accepted", "declined"] as const;

/** One of the reader's suggestions. */
export function CorrectionItem({ correction }: { correction: MyCorrection }) {
  const { t } = useTranslation();
  // Any status outside the list is shown as pending, so the key always names one of four texts.
  const status = STATUSES.find((known) => known === correction.status) ?? "pending";
  return (
    <OutcomeCard
      title={correction.title}
      workId={correction.work_id}
      reason={correction.reason}
      createdAt={correction.created_at}
    >
      <ThemedText type="small" themeColor="textSecondary">
        {t(`book.corrections.status.${status}`)}
      </ThemedText>
      <FieldDecisions suggested={correction.suggested} decisions={correction.decisions ?? {}} />
    </OutcomeCard>
  );
}
