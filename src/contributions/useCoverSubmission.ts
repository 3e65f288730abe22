import { useCallback, useEffect, useRef, useState } from "react";

import { getErrorMessage } from "@/backend/errors";
import { makeRequestKey } from "@/backend/requestKey";
import { DOUBLE_TAP_MS } from "@/ui/doubleTap";
import { useUnsavedChanges } from "@/ui/drafts";
import { useStable } from "@/ui/hooks";

import {
  cancelCoverDraft,
  type CoverDraft,
  getCoverDraft,
  submitCoverEvidence,
} from "./coverSubmissions";
import { EVIDENCE_KINDS, type EvidenceKind, type EvidencePhoto } from "./evidence";
import { cancelCoverEvidence } from "./sendEvidence";

type Photos = Readonly<Partial<Record<EvidenceKind, EvidencePhoto>>>;

export interface CoverSubmissionOptions {
  copyId: string;
  /** What an earlier visit left behind. */
  initialDraft: CoverDraft | null;
  onSubmitted: () => void;
  onCancel: () => void;
}

/**
 * Photos of a copy's cover on their way to the reviewers. A send that stopped halfway leaves a draft on
 * the backend: it is sent again, gets other photos or is cancelled, at the latest when the form goes.
 */
export function useCoverSubmission(options: CoverSubmissionOptions) {
  const { copyId, initialDraft, onSubmitted, onCancel } = options;
  const [photos, setPhotos] = useState<Photos>({});
  const [step, setStep] = useState<"photos" | "sending" | "submitted">(
    initialDraft ? "sending" : "photos",
  );
  const [replacement, setReplacement] = useState<{
    submissionId: string;
    requestKey: string;
  } | null>(null);
  const mayHaveDraft = useRef(initialDraft !== null);
  const { run, activity, error, setError } = useActivity();

  const hasPhotos = Object.keys(photos).length > 0;
  useUnsavedChanges(hasPhotos && step !== "submitted");

  const leave = useCallback(() => {
    if (!mayHaveDraft.current) return;
    cancelDraft(copyId).catch(() => {
      // eslint-disable-next-line no-console -- the next visit finds the draft and offers it again
      console.warn("Cover draft cleanup could not be confirmed.");
    });
  }, [copyId]);
  useEffect(() => leave, [leave]);

  function finish(): void {
    mayHaveDraft.current = false;
    setError(null);
    setStep("submitted");
    onSubmitted();
  }

  const send = () =>
    run("sending", async (signal) => {
      mayHaveDraft.current = true;
      setStep("sending");
      const images = Object.fromEntries(EVIDENCE_KINDS.map((kind) => [kind, photos[kind]?.base64]));
      try {
        await submitCoverEvidence(copyId, images, {
          signal,
          replacement: replacement ?? undefined,
        });
        if (!signal.aborted) finish();
      } catch (failure) {
        if (signal.aborted) return;
        setError(getErrorMessage(failure));
        // Perhaps only the answer was lost, or the draft has ended elsewhere.
        const draft = await getCoverDraft(copyId, signal).catch(() => undefined);
        if (signal.aborted) return;
        if (draft?.status === "pending") finish();
        else if (draft === null) setReplacement(null);
      }
    });

  /** Asks for all photos again. Those of the draft stay until the new ones are sent. */
  const replacePhotos = () =>
    run("sending", async (signal) => {
      const draft = await getCoverDraft(copyId, signal);
      if (signal.aborted) return;
      if (draft?.status === "pending") return finish();
      mayHaveDraft.current = draft !== null;
      setReplacement(draft && { submissionId: draft.submissionId, requestKey: makeRequestKey() });
      setPhotos({});
      setStep("photos");
    });

  async function cancel(): Promise<void> {
    if (!mayHaveDraft.current) return onCancel();
    await run("cancelling", async (signal) => {
      const draft = await cancelDraft(copyId, signal);
      if (signal.aborted) return;
      if (draft?.status === "pending") return finish();
      mayHaveDraft.current = false;
      onCancel();
    });
  }

  return {
    step,
    photos,
    hasPhotos,
    isComplete: EVIDENCE_KINDS.every((kind) => photos[kind]),
    isReplacing: replacement !== null,
    isSending: activity === "sending",
    isCancelling: activity === "cancelling",
    error,
    setError,
    setPhoto: (kind: EvidenceKind, photo: EvidencePhoto) =>
      setPhotos((last) => ({ ...last, [kind]: photo })),
    send,
    /** Photos of an earlier visit aren't here any more: what didn't arrive has to be taken again. */
    tryAgain: hasPhotos ? send : replacePhotos,
    replacePhotos,
    cancel,
  };
}

function cancelDraft(copyId: string, signal?: AbortSignal): Promise<CoverDraft | null> {
  return cancelCoverEvidence((own) => getCoverDraft(copyId, own), cancelCoverDraft, signal);
}

type Activity = "sending" | "cancelling";

/** One thing at a time. Cancelling stops what is under way, and so does leaving. */
function useActivity() {
  const [activity, setActivity] = useState<Activity | null>(null);
  const [error, setError] = useState<string | null>(null);
  const running = useRef<{ activity: Activity; controller: AbortController } | null>(null);

  const run = useStable(async (next: Activity, act: (signal: AbortSignal) => Promise<void>) => {
    const last = running.current;
    if (last && (next === "sending" || last.activity === "cancelling")) return;
    last?.controller.abort();
    const controller = new AbortController();
    running.current = { activity: next, controller };
    setActivity(next);
    setError(null);
    // What comes of it changes the form's height: a second tap would hit what moves to that place.
    await new Promise((resolve) => setTimeout(resolve, DOUBLE_TAP_MS));
    if (controller.signal.aborted) return;
    const failure = await act(controller.signal).then(
      () => null,
      (caught: unknown) => getErrorMessage(caught),
    );
    if (controller.signal.aborted) return;
    running.current = null;
    setActivity(null);
    if (failure) setError(failure);
  });
  const stop = useCallback(() => running.current?.controller.abort(), []);
  useEffect(() => stop, [stop]);

  return { run, activity, error, setError };
}
