/*
 * Shows one line of text while the correction is waiting, and nothing otherwise; the pick and
 * check steps both include it.
 */
import { useTranslation } from "@/backend/i18n";
import { ThemedText } from "@/ui/ThemedText";

import type { Correction } from "./useCorrection";

export function WaitingNotice({ correction }: { correction: Correction }) {
  const { t } = useTranslation();
  if (!correction.isWaiting) return null;
  return (
    <ThemedText type="smallBold" aria-live="polite">
      {t("book.corrections.waiting")}
    </ThemedText>
  );
}
