import i18n, { type TextKey } from "./i18n";
import { isRecord } from "./readers";

/**
 * What the backend's refusals mean to a reader: its code or message, and the key of our text.
 * `otherwise` serves for every refusal that isn't listed; without it only a sentence of our procedures
 * reaches the reader, and the page's own text stands for the rest.
 */
export type ErrorTexts = { [refusal: string]: TextKey } & { otherwise?: TextKey };

/** Refusals that any change can meet. */
const ANYWHERE: ErrorTexts = { too_often: "common.tooOften" };

/** Whether a refusal must be the whole message, or may stand somewhere in it. */
export type RefusalMatch = "whole" | "contained";

/** An error with the text for the reader in place of the backend's. */
export function textError(
  error: { message: string },
  texts: ErrorTexts = {},
  match: RefusalMatch = "whole",
): Error {
  const known: ErrorTexts = { ...ANYWHERE, ...texts };
  const refusal = Object.keys(known).find((listed) =>
    match === "whole" ? error.message === listed : error.message.includes(listed),
  );
  const key = refusal === undefined ? texts.otherwise : known[refusal];
  return new Error(key ? i18n.t(key) : error.message, { cause: error });
}

/** The text to show for something caught: its own message where that is for readers, else the fallback. */
export function getErrorMessage(
  error: unknown,
  fallback: string = i18n.t("common.genericError"),
): string {
  return error instanceof Error && isForReaders(error) ? error.message : fallback;
}

/** Whether the request may have arrived all the same: the backend gives a code with each refusal of its own. */
export function isUnanswered(error: unknown): boolean {
  const cause = error instanceof Error ? error.cause : null;
  if (!isRecord(cause)) return false;
  return isRecord(cause.cause) ? isUnanswered(cause) : !cause.code;
}

/** The code of what our procedures refuse in their own words. */
export const OWN_REFUSAL = "P0001";
const SYSTEM_FAULTS = ["TypeError", "RangeError", "SyntaxError", "ReferenceError", "TimeoutError"];

/**
 * Readers see our own sentences and those of our procedures. What a gateway, the database, the browser
 * or the phone says of a failure helps nobody, and neither does a bare code such as "not_found".
 */
function isForReaders(error: Error & { code?: unknown }): boolean {
  const { name, message, cause } = error;
  if (message === "" || /^[a-z]+(_[a-z]+)*$/.test(message)) return false;
  if (isRecord(cause) && cause.message === message) {
    // The client's errors have names of their own; a plain one was passed on by our code.
    const isOurs = cause instanceof Error && cause.name === "Error";
    return isOurs ? isForReaders(cause) : cause.code === OWN_REFUSAL;
  }
  return error.code === undefined && !SYSTEM_FAULTS.includes(name);
}
