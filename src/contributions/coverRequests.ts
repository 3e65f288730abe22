import { FunctionError, invokeFunction } from "@/backend/calls";
import i18n, { type TextKey } from "@/backend/i18n";
import { isRecord } from "@/backend/readers";

import { runEvidenceDeadline } from "./evidenceDeadline";

const REQUEST_MS = 45_000;

/** Actions that only read. They have an address of their own, by which `backend/writes` knows them. */
const READ = /(-page|-state|-images)$|^(draft|is-admin)$/;

/** The refusals of `copy-covers`, and our own codes for a run that was stopped. */
export const COVER_ERROR_KEYS = {
  cover_operation_timeout: "book.covers.operationTimeout",
  cover_operation_cancelled: "book.covers.operationCancelled",
  cover_cancellation_unconfirmed: "book.covers.cancellationFailed",
  cover_format_mismatch: "book.covers.formatConflict",
  isbn_taken: "book.covers.isbnTaken",
  cover_submission_unavailable: "book.covers.draftUnavailable",
  cover_backend_unavailable: "book.covers.unavailable",
  cover_payload_too_large: "book.covers.imageTooLarge",
  invalid_page_count: "book.corrections.errors.pageCount",
  catalog_daily_limit: "book.corrections.errors.dailyLimit",
  too_often: "common.tooOften",
  correction_already_open: "book.corrections.errors.alreadyOpen",
  correction_nothing_changed: "book.corrections.errors.unchanged",
  correction_needs_edition: "book.corrections.errors.needsEdition",
  correction_photos_missing: "book.corrections.errors.photosMissing",
  correction_unavailable: "book.corrections.errors.unavailable",
  correction_invalid: "book.corrections.errors.invalid",
} satisfies Record<string, TextKey>;

/** The text for a failure of these requests, given as an error or as a record with its `code`; else null. */
export function getCoverErrorMessage(failure: unknown): string | null {
  const isError = failure instanceof Error;
  const code = isError ? failure.message : isRecord(failure) ? failure.code : null;
  const texts = Object.entries(COVER_ERROR_KEYS).map(([known, key]) => [known, i18n.t(key)]);
  // An error may have been given its text before.
  const found = texts.find(([known, text]) => code === known || (isError && code === text));
  return found?.[1] ?? null;
}

/** What a reader is told of a failure. When the caller has stopped the work, that is the reason. */
export function toCoverError(
  failure: unknown,
  callerSignal?: AbortSignal,
  fallback = i18n.t("book.covers.failed"),
): Error {
  const text = callerSignal?.aborted
    ? (getCoverErrorMessage(callerSignal.reason) ?? i18n.t("book.covers.operationCancelled"))
    : (getCoverErrorMessage(failure) ?? fallback);
  return new Error(text, { cause: failure });
}

/** The one way to the function `copy-covers`: `action` names what is asked, the other keys belong to it. */
export async function invoke<Reply>(
  body: { action: string } & Record<string, unknown>,
  signal?: AbortSignal,
): Promise<Reply> {
  const address = READ.test(body.action) ? "copy-covers/read" : "copy-covers";
  try {
    const reply = await runEvidenceDeadline(
      (ownSignal) => invokeFunction<Reply | null>(address, body, ownSignal),
      REQUEST_MS,
      signal,
    );
    if (reply === null) throw new Error("no_reply");
    return reply;
  } catch (failure) {
    const isMissing = failure instanceof FunctionError && failure.status === 404;
    throw toCoverError(isMissing ? { code: "cover_backend_unavailable" } : failure, signal);
  }
}
