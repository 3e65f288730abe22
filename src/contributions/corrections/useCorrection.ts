/*
 * Leads a reader through the steps of a suggestion and sends it. The entries live in
 * useCorrectionDraft, while the steps, photo kinds and built values are worked out from them on
 * each render and so can't fall out of line. goOn checks only the step at hand. submit checks
 * everything again and goes back to the step that is at fault.
 */
import { useEffect, useRef, useState } from "react";

import { getErrorMessage } from "@/backend/errors";
import { useTranslation } from "@/backend/i18n";

import {
  buildCorrectionValues,
  type BuiltCorrection,
  getCorrectionPhotoKinds,
  getCorrectionSteps,
  isEditionField,
} from "./correctionRules";
import { submitCorrection } from "./corrections";
import { type CorrectionOptions, useCorrectionDraft } from "./useCorrectionDraft";

export type Correction = ReturnType<typeof useCorrection>;

/**
 * Must match the place of the values step in getCorrectionSteps, because submit sends the reader
 * back to this index.
 */
export const VALUES_STEP_INDEX = 1;

/** A suggestion on its way through its steps, up to the reviewers. */
export function useCorrection(options: CorrectionOptions) {
  const { t } = useTranslation();
  const [error, setError] = useState<string | null>(null);
  const draft = useCorrectionDraft(options, () => setError(null));
  const { fields, photos } = draft;
  const [isSubmitted, setIsSubmitted] = useState(false);
  const [isSending, setIsSending] = useState(false);
  // A ref, because a second call before the next render must already see that a send is running.
  // isSending would still be false then.
  const sending = useRef<AbortController | null>(null);
  // Leaving the page stops a send that is still running.
  useEffect(() => () => sending.current?.abort(), []);

  const steps = getCorrectionSteps(fields);
  // Dropping fields can leave fewer steps than the stored index needs. With only the description
  // there are three, so a stored 4 becomes 2.
  const stepIndex = Math.min(draft.stepIndex, steps.length - 1);
  const photoKinds = getCorrectionPhotoKinds(fields);
  const built = buildCorrectionValues(fields, draft.texts, draft.current);

  // Replaces the error as well, so a move without a reason clears the old one.
  function goTo(index: number, reason: string | null = null): void {
    draft.setStepIndex(index);
    setError(reason);
  }

  // Only "empty" has no field to name. The other failures carry one, which goes into the text.
  function describeFailure(failed: Exclude<BuiltCorrection, { values: unknown }>): string {
    if (failed.failure === "empty") return t("book.corrections.errors.noField");
    const key = failed.failure === "unchanged" ? "sameValue" : "invalidValue";
    const field = t(`book.corrections.fields.${failed.field}`);
    return t(`book.corrections.errors.${key}`, { field });
  }

  function goOn(): void {
    const step = steps[stepIndex];
    if (step?.kind === "pick" && fields.length === 0) {
      setError(t("book.corrections.errors.noField"));
    } else if (step?.kind === "values" && "failure" in built) {
      setError(describeFailure(built));
    } else if (step?.kind === "photo" && !photos[step.photo]) {
      setError(t("book.corrections.errors.noPhoto"));
    } else goTo(stepIndex + 1);
  }

  /** Goes back to what can't be sent as it is. */
  async function submit(): Promise<void> {
    // Does nothing while a send is running or before the open corrections and editions have
    // loaded.
    if (sending.current || !draft.loaded.data) return;
    if ("failure" in built) return goTo(VALUES_STEP_INDEX, describeFailure(built));
    if (fields.some(isEditionField) && !draft.isEditionReviewed) {
      return setError(t("book.corrections.errors.needsEdition"));
    }
    // The index is that of the step itself, so the reader lands on the first photo that is
    // missing.
    const missing = steps.findIndex((step) => step.kind === "photo" && !photos[step.photo]);
    if (missing >= 0) return goTo(missing, t("book.corrections.errors.noPhoto"));

    const controller = new AbortController();
    sending.current = controller;
    setIsSending(true);
    setError(null);
    // A failure is turned into its text instead of being thrown, so the lines below run in either
    // case and free the ref for another try.
    const failure = await submitCorrection(
      {
        workId: options.workId,
        copyId: draft.copyId,
        suggested: built.values,
        note: draft.note.trim() || null,
        requestKey: draft.requestKey,
      },
      Object.fromEntries(photoKinds.map((kind) => [kind, photos[kind]?.base64])),
      photoKinds,
      controller.signal,
    ).then(
      () => null,
      (caught: unknown) => getErrorMessage(caught),
    );
    sending.current = null;
    setIsSending(false);
    setError(failure);
    // The draft is forgotten only after success. After a failure the entries are still there to
    // send again.
    if (failure) return;
    draft.forget();
    setIsSubmitted(true);
  }

  // The draft is spread first, so that the limited stepIndex below wins over the stored one.
  return {
    ...draft,
    /** Null while the entries can't be sent. */
    values: "values" in built ? built.values : null,
    photoKinds,
    steps,
    stepIndex,
    goTo,
    goOn,
    submit,
    isSending,
    isSubmitted,
    error,
    setError,
  };
}
