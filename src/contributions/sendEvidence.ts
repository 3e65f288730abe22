import { isRecord } from "@/backend/readers";

import type { PreparedImage } from "./evidence";
import { runEvidenceDeadline, stopIfCancelled } from "./evidenceDeadline";

const UPLOAD_MS = 30_000;
const SEND_MS = 180_000;
const CANCEL_MS = 45_000;

/** Has no text of its own, so that readers see the general one. */
const FAILED = "cover_operation_failed";

/** Where one photo goes. The address takes it once. */
export interface EvidenceUpload {
  kind: string;
  signedUrl: string;
}

/** A submission that isn't decided: "uploading" lacks photos, "pending" is in review. */
export interface CoverDraft {
  submissionId: string;
  status: string;
}

export interface BegunSubmission extends CoverDraft {
  uploads: EvidenceUpload[];
}

interface SendOptions {
  signal?: AbortSignal;
  /** Told as soon as the submission exists. */
  onDraft?: (draft: CoverDraft) => void;
}

export function uploadCoverEvidence(
  signedUrl: string,
  bytes: Uint8Array<ArrayBuffer>,
  callerSignal?: AbortSignal,
  ms = UPLOAD_MS,
): Promise<void> {
  return runEvidenceDeadline(
    async (signal) => {
      const headers = { "Content-Type": "image/jpeg" };
      const reply = await fetch(signedUrl, { method: "PUT", headers, body: bytes, signal });
      stopIfCancelled(signal);
      if (!reply.ok && !(await isThereAlready(reply))) throw new Error(FAILED);
      // React Native has no body to discard.
      void reply.body?.cancel().catch(() => undefined);
    },
    ms,
    callerSignal,
  );
}

/** The storage refuses a photo that has arrived before with a 400 whose body says 409. */
async function isThereAlready(reply: Response): Promise<boolean> {
  if (reply.status === 409) return true;
  const refusal: unknown = await reply.json().catch(() => null);
  return isRecord(refusal) && refusal.statusCode === "409";
}

/** Begins a submission, sends its photos one after the other, and hands it to the reviewers. */
export function sendCoverEvidence(
  images: readonly PreparedImage[],
  begin: (signal: AbortSignal) => Promise<BegunSubmission>,
  finish: (submissionId: string, signal: AbortSignal) => Promise<unknown>,
  options: SendOptions = {},
): Promise<void> {
  return runEvidenceDeadline(
    async (signal) => {
      const { submissionId, status, uploads } = await begin(signal);
      stopIfCancelled(signal);
      options.onDraft?.({ submissionId, status });
      // An earlier try had arrived after all.
      if (status === "pending") return;

      for (const { kind, bytes } of images) {
        stopIfCancelled(signal);
        const upload = uploads.find((one) => one.kind === kind);
        if (!upload) throw new Error(FAILED);
        await uploadCoverEvidence(upload.signedUrl, bytes, signal);
      }
      stopIfCancelled(signal);
      await finish(submissionId, signal);
    },
    SEND_MS,
    options.signal,
  );
}

/** Null when the draft was cancelled, else the one that stands: none, or one that is in review. */
export function cancelCoverEvidence(
  readDraft: (signal: AbortSignal) => Promise<CoverDraft | null>,
  cancel: (submissionId: string, signal: AbortSignal) => Promise<unknown>,
  callerSignal?: AbortSignal,
): Promise<CoverDraft | null> {
  return runEvidenceDeadline(
    async (signal) => {
      const draft = await readDraft(signal);
      stopIfCancelled(signal);
      if (draft?.status !== "uploading") return draft;
      try {
        await cancel(draft.submissionId, signal);
        return null;
      } catch (failure) {
        stopIfCancelled(signal);
        // Its photos may have arrived meanwhile.
        const newest = await readDraft(signal);
        if (newest?.status === "pending") return newest;
        throw failure;
      }
    },
    CANCEL_MS,
    callerSignal,
  );
}
