/*
 * Frames the correction from the first pick to the thanks in a bottom sheet, and decides what
 * closing and going back mean at each point. The hook useCorrection holds the entries and the
 * position among the steps; the sheet adds two flags of its own, for the question before leaving
 * and for a photo being worked on. One of three views is drawn: the thanks, the question, or the
 * current step with its footer. The steps receive the whole correction object and change it
 * through its functions.
 */
import { useState } from "react";
import { StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { BottomSheet } from "@/ui/BottomSheet";
import { Button } from "@/ui/Button";
import { ErrorText } from "@/ui/ErrorText";
import { InlinePrompt } from "@/ui/InlinePrompt";
import { LoadingOrError } from "@/ui/LoadingOrError";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { useTheme } from "@/ui/useTheme";

import { CheckStep } from "./CheckStep";
import { getStepPosition, isNoteField } from "./correctionRules";
import { PhotoStep } from "./PhotoStep";
import { PickStep } from "./PickStep";
import { type Correction, useCorrection } from "./useCorrection";
import type { CorrectionOptions } from "./useCorrectionDraft";
import { ValuesStep } from "./ValuesStep";

/**
 * Apart from onClose, the props are handed to useCorrection as they are.
 */
interface CorrectionSheetProps extends CorrectionOptions {
  onClose: () => void;
}

/** "Suggest a fix": what the catalog says wrongly of a book, with photos that prove it. */
export function CorrectionSheet({ onClose, ...options }: CorrectionSheetProps) {
  const { t } = useTranslation();
  const correction = useCorrection(options);
  const { isSubmitted, isDirty, isSending, stepIndex, steps } = correction;
  // Puts the question in place of the step. The correction itself isn't touched, so "keep going"
  // returns to the same step and entries.
  const [isLeaving, setIsLeaving] = useState(false);
  // Reported by the photo step. While it is set, neither the footer's buttons nor the back gesture
  // may move to another step.
  const [isPhotoBusy, setIsPhotoBusy] = useState(false);
  // Can be undefined if the index lies outside the steps, hence the optional access further down.
  const step = steps[stepIndex];

  // Drops the entries before closing. The question's discard button comes here directly.
  function leave(): void {
    correction.forget();
    onClose();
  }
  // Closes at once when there is nothing to lose: after sending, or before anything was entered.
  // Closing again while the question is up leaves it up, so a second tap discards nothing.
  function askToLeave(): void {
    if (isSubmitted || !isDirty) return leave();
    setIsLeaving(true);
    // The photo field goes, and with it what it is working on.
    setIsPhotoBusy(false);
  }
  // The order of the cases matters. An open question is taken back first; on the first step, going
  // back means leaving; after that it moves one step, from index 3 to 2, and does nothing while
  // sending or while a photo is in work.
  function goBack(): void {
    if (isLeaving && !isSubmitted) setIsLeaving(false);
    else if (isSubmitted || stepIndex === 0) askToLeave();
    else if (!isSending && !isPhotoBusy) correction.goTo(stepIndex - 1);
  }

  // Shared by the three views, so that closing and going back follow the same rules in each.
  const frame = {
    visible: true,
    title: t("book.corrections.title"),
    onClose: askToLeave,
    onBack: goBack,
  };

  // Comes before the question, so if sending succeeds while that is open, the reader sees the
  // thanks and isn't asked about discarding.
  if (isSubmitted) {
    return (
      <BottomSheet
        {...frame}
        footer={<Button label={t("book.corrections.done")} onPress={onClose} />}
      >
        <ThemedText aria-live="polite">{t("book.corrections.submitted")}</ThemedText>
      </BottomSheet>
    );
  }
  if (isLeaving) {
    return (
      <BottomSheet {...frame}>
        <InlinePrompt
          message={t("book.corrections.discardConfirm")}
          primaryLabel={t("book.corrections.discard")}
          onPrimary={leave}
          secondaryLabel={t("book.corrections.keepGoing")}
          onSecondary={() => setIsLeaving(false)}
        />
      </BottomSheet>
    );
  }
  // The photo step is keyed by its kind: going from one photo to the next mounts a new field, and
  // nothing of the last one's state carries over. On the first step the back button reads
  // "cancel", though it calls the same goBack.
  return (
    <BottomSheet
      {...frame}
      stepKey={String(stepIndex)}
      footer={
        <>
          <ErrorText message={correction.error} style={styles.error} />
          <Button
            label={t(stepIndex === 0 ? "common.cancel" : "book.corrections.back")}
            variant="secondary"
            onPress={goBack}
            disabled={isPhotoBusy || isSending}
          />
          {step?.kind === "check" ? (
            <SendButton correction={correction} />
          ) : (
            <Button
              label={t("book.corrections.next")}
              onPress={correction.goOn}
              disabled={isPhotoBusy}
            />
          )}
        </>
      }
    >
      <StepHeader correction={correction} />
      <LoadStatus correction={correction} />
      {step?.kind === "pick" && <PickStep correction={correction} />}
      {step?.kind === "values" && <ValuesStep correction={correction} />}
      {step?.kind === "photo" && (
        <PhotoStep
          key={step.photo}
          step={step}
          correction={correction}
          onBusyChange={setIsPhotoBusy}
        />
      )}
      {step?.kind === "check" && <CheckStep correction={correction} />}
    </BottomSheet>
  );
}

function StepHeader({ correction }: { correction: Correction }) {
  const { t } = useTranslation();
  const palette = useTheme();
  const { fields, steps, stepIndex } = correction;
  const step = steps[stepIndex];
  if (!step) return null;
  // Segments before the position's number are lit: at 3 of 4 these are places 0, 1 and 2.
  const position = getStepPosition(step, steps);
  // The length is checked because every() is true for an empty list, which would give the
  // "describe" title before a field is chosen.
  const isDescribing = step.kind === "values" && fields.length > 0 && fields.every(isNoteField);
  return (
    <View style={styles.header}>
      <View style={styles.segments} aria-hidden>
        {Array.from({ length: position.total }, (_, place) => (
          <View
            key={place}
            style={[
              styles.segment,
              {
                backgroundColor:
                  place < position.number ? palette.accent : palette.backgroundSelected,
              },
            ]}
          />
        ))}
      </View>
      <ThemedText type="small" themeColor="textSecondary" aria-live="polite">
        {t("book.corrections.step", position)}
      </ThemedText>
      <ThemedText type="smallBold" role="heading" aria-level={3} style={styles.heading}>
        {t(`book.corrections.${isDescribing ? "describe" : step.kind}Title`)}
      </ThemedText>
    </View>
  );
}

/** What is awaited from the backend: nothing can be sent before it is there. */
function LoadStatus({ correction }: { correction: Correction }) {
  // Data wins over an error. During a new attempt the old error is held back, so the reader sees
  // loading and not the last failure.
  const { data, error, isLoading, reload } = correction.loaded;
  if (data) return null;
  return <LoadingOrError error={isLoading ? null : error} onRetry={() => void reload()} />;
}

function SendButton({ correction }: { correction: Correction }) {
  const { t } = useTranslation();
  const { loaded, isSending } = correction;
  // Without data there are two cases: still loading, which shows the button as busy, and failed,
  // which disables it until a retry brings the data.
  const hasFailed = !loaded.data && !loaded.isLoading;
  return (
    <Button
      label={t("book.corrections.send")}
      onPress={() => void correction.submit()}
      loading={isSending || (!loaded.data && !hasFailed)}
      disabled={hasFailed}
    />
  );
}

const styles = StyleSheet.create({
  // A line of its own, in view however long the step is
  error: { width: "100%" },
  header: { gap: Spacing.one },
  segments: { flexDirection: "row", gap: Spacing.one, marginBottom: Spacing.one },
  segment: { flex: 1, height: 4, borderRadius: 2 },
  heading: { fontSize: 18, lineHeight: 24 },
});
