/*
 * Writes one line of text per field of a suggestion: the decision on it or, where there is none,
 * the value that was suggested.
 */
import { useTranslation } from "@/backend/i18n";
import { ThemedText } from "@/ui/ThemedText";

import type { CorrectionField, SuggestedValues } from "../corrections/correctionRules";
import { useCorrectionTexts } from "../corrections/useCorrectionTexts";

interface FieldDecisionsProps {
  /** By field, "accepted" or "declined". */
  decisions: Record<string, string>;
  /** Shown where nothing is decided. */
  suggested?: SuggestedValues;
}

/** A line for each field of a suggestion. */
export function FieldDecisions({ decisions, suggested }: FieldDecisionsProps) {
  const { t } = useTranslation();
  const { nameField, writeValue } = useCorrectionTexts();
  // `suggested` sets the lines when it is given, and a decision on a field outside it isn't shown.
  // With two suggested fields of which one is decided, one line tells the decision and the other
  // the value. Without `suggested`, only decided fields appear.
  const fields = Object.keys(suggested ?? decisions) as CorrectionField[];
  return fields.map((name) => {
    const decision = decisions[name];
    const field = nameField(name);
    return (
      <ThemedText key={name} type="small">
        {decision
          ? t(`book.corrections.fieldDecision.${decision === "accepted" ? decision : "declined"}`, {
              field,
            })
          : t("book.corrections.suggestedValue", {
              field,
              value: writeValue(name, suggested?.[name]),
            })}
      </ThemedText>
    );
  });
}
