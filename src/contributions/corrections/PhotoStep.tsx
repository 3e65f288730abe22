/*
 * Asks for one of the photos that prove a correction, with its number among them, a hint and a
 * word on privacy. The picture is stored in the correction under its kind, errors go to the
 * correction as well, and whether the field is busy is passed up to the sheet.
 */
import { useTranslation } from "@/backend/i18n";
import { ThemedText } from "@/ui/ThemedText";

import { EvidencePhotoField } from "../EvidencePhotoField";
import type { CorrectionStep } from "./correctionRules";
import type { Correction } from "./useCorrection";

interface PhotoStepProps {
  /**
   * Narrowed to the photo kind of step, the one that carries a photo, number and count.
   */
  step: Extract<CorrectionStep, { kind: "photo" }>;
  correction: Correction;
  onBusyChange: (isBusy: boolean) => void;
}

export function PhotoStep({ step, correction, onBusyChange }: PhotoStepProps) {
  const { t } = useTranslation();
  // A new photo is merged into a copy of photos, since change receives the whole set and the other
  // kinds would otherwise be lost.
  const { photos, change, setError, isSending } = correction;
  return (
    <>
      <ThemedText type="small" themeColor="textSecondary">
        {t("book.corrections.photoNumber", { number: step.number, total: step.count })}
      </ThemedText>
      <EvidencePhotoField
        label={t(`book.corrections.photos.${step.photo}`)}
        hint={t(`book.corrections.photoHints.${step.photo}`)}
        photo={photos[step.photo] ?? null}
        onChange={(photo) => change({ photos: { ...photos, [step.photo]: photo } })}
        isDisabled={isSending}
        onBusyChange={onBusyChange}
        onError={setError}
      />
      <ThemedText type="small" themeColor="textSecondary">
        {t("book.corrections.photoPrivacy")}
      </ThemedText>
    </>
  );
}
