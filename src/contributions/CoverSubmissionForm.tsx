import { useState } from "react";
import { StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { BookCover } from "@/ui/BookCover";
import { Button } from "@/ui/Button";
import { ButtonRow } from "@/ui/ButtonRow";
import { ErrorText } from "@/ui/ErrorText";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";

import { EVIDENCE_KINDS, type EvidenceKind, getEvidencePhotoMaxSide } from "./evidence";
import { EvidencePhotoField } from "./EvidencePhotoField";
import { type CoverSubmissionOptions, useCoverSubmission } from "./useCoverSubmission";

type Submission = ReturnType<typeof useCoverSubmission>;

/** Lets a reader send a photo of their copy's cover to the catalog, with two that prove which copy it is. */
export function CoverSubmissionForm(props: CoverSubmissionOptions) {
  const { t } = useTranslation();
  const submission = useCoverSubmission(props);

  if (submission.step === "submitted") {
    return <ThemedText aria-live="polite">{t("book.covers.submitted")}</ThemedText>;
  }
  return (
    <View style={styles.form}>
      {submission.isReplacing && (
        <ThemedText type="small" themeColor="textSecondary" aria-live="polite">
          {t("book.covers.replaceNotice")}
        </ThemedText>
      )}
      {submission.step === "photos" ? (
        <PhotoStep submission={submission} />
      ) : (
        <SendingStep submission={submission} />
      )}
    </View>
  );
}

function PhotoStep({ submission }: { submission: Submission }) {
  const { t } = useTranslation();
  const [busyKind, setBusyKind] = useState<EvidenceKind | null>(null);
  const { photos, isSending, isCancelling } = submission;
  return (
    <>
      {EVIDENCE_KINDS.map((kind) => (
        <EvidencePhotoField
          key={kind}
          label={t(`book.covers.${kind}`)}
          photo={photos[kind] ?? null}
          maxSide={getEvidencePhotoMaxSide(kind)}
          isDisabled={isSending || isCancelling || (busyKind !== null && busyKind !== kind)}
          onChange={(photo) => submission.setPhoto(kind, photo)}
          onBusyChange={(isBusy) => setBusyKind(isBusy ? kind : null)}
          onError={submission.setError}
        />
      ))}
      <ErrorText message={submission.error} />
      <ButtonRow>
        <Button
          label={t("book.covers.submitForReview")}
          size="small"
          onPress={() => void submission.send()}
          loading={isSending}
          disabled={!submission.isComplete || busyKind !== null || isCancelling}
        />
        <CancelButton submission={submission} disabled={busyKind !== null} />
      </ButtonRow>
    </>
  );
}

/** While the photos are on their way, and after a send that stopped. */
function SendingStep({ submission }: { submission: Submission }) {
  const { t } = useTranslation();
  const { photos, hasPhotos, isReplacing, isSending, isCancelling } = submission;
  return (
    <>
      {hasPhotos ? (
        <View style={styles.photos}>
          {EVIDENCE_KINDS.map((kind) => (
            <BookCover
              key={kind}
              url={photos[kind]?.uri}
              title={t(`book.covers.${kind}`)}
              width={64}
            />
          ))}
        </View>
      ) : (
        <ThemedText type="small">{t("book.corrections.errors.photosMissing")}</ThemedText>
      )}
      <ErrorText message={submission.error} />
      <ButtonRow>
        <Button
          label={t("common.retry")}
          size="small"
          onPress={() => void submission.tryAgain()}
          loading={isSending}
          disabled={isCancelling}
        />
        <Button
          label={t(isReplacing ? "book.covers.chooseReplacements" : "common.reset")}
          variant="secondary"
          size="small"
          onPress={() => void submission.replacePhotos()}
          disabled={isSending || isCancelling}
        />
        <CancelButton submission={submission} />
      </ButtonRow>
    </>
  );
}

interface CancelButtonProps {
  submission: Submission;
  disabled?: boolean;
}

function CancelButton({ submission, disabled }: CancelButtonProps) {
  const { t } = useTranslation();
  return (
    <Button
      label={t("book.cancel")}
      variant="ghost"
      size="small"
      onPress={() => void submission.cancel()}
      loading={submission.isCancelling}
      disabled={disabled}
    />
  );
}

const styles = StyleSheet.create({
  form: { gap: Spacing.three, paddingTop: Spacing.two },
  photos: { flexDirection: "row", gap: Spacing.two },
});
