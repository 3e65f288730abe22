import i18n from "@/backend/i18n";

import { invoke, toCoverError } from "./coverRequests";
import { type EvidenceKind, prepareCoverEvidence } from "./evidence";
import { type BegunSubmission, type CoverDraft, sendCoverEvidence } from "./sendEvidence";

export type { CoverDraft } from "./sendEvidence";

interface SubmitOptions {
  signal?: AbortSignal;
  /** Told as soon as the submission exists. */
  onDraft?: (draft: CoverDraft) => void;
  /** An unfinished submission whose photos these replace. */
  replacement?: { submissionId: string; requestKey: string };
}

/** The copy's submission that isn't decided yet. */
export async function getCoverDraft(
  copyId: string,
  signal?: AbortSignal,
): Promise<CoverDraft | null> {
  const reply = await invoke<{ draft: CoverDraft | null }>({ action: "draft", copyId }, signal);
  return reply.draft;
}

export async function cancelCoverDraft(submissionId: string, signal?: AbortSignal): Promise<void> {
  const reply = await invoke<{ ok?: unknown }>({ action: "cancel", submissionId }, signal);
  if (reply.ok !== true) throw new Error(i18n.t("book.covers.cancellationFailed"));
}

/** Sends the photos of a copy's cover, each as the base64 text of a JPEG file, for review. */
export async function submitCoverEvidence(
  copyId: string,
  photos: Readonly<Partial<Record<EvidenceKind, string>>>,
  { replacement, ...options }: SubmitOptions = {},
): Promise<void> {
  const images = prepareCoverEvidence(photos);
  if (images === "tooLarge") throw new Error(i18n.t("book.covers.imageTooLarge"));
  if (images === "invalid") throw new Error(i18n.t("book.covers.failed"));

  const start = replacement ? { action: "restart", ...replacement } : { action: "begin", copyId };
  try {
    await sendCoverEvidence(
      images,
      (signal) => invoke<BegunSubmission>(start, signal),
      (submissionId, signal) => invoke({ action: "finish", submissionId }, signal),
      options,
    );
  } catch (failure) {
    throw toCoverError(failure, options.signal);
  }
}
