import i18n, { type TextKey } from "./i18n";

/**
 * What the backend's refusals mean to a reader: its code or message, and the key of our text.
 * `otherwise` serves for every refusal that isn't listed; without it the backend's own text does.
 */
export type ErrorTexts = { [refusal: string]: TextKey } & { otherwise?: TextKey };

/** Whether a refusal must be the whole message, or may stand somewhere in it. */
export type RefusalMatch = "whole" | "contained";

/** An error with the text for the reader in place of the backend's. */
export function textError(
  error: { message: string },
  texts: ErrorTexts = {},
  match: RefusalMatch = "whole",
): Error {
  const refusal = Object.keys(texts).find((listed) =>
    match === "whole" ? error.message === listed : error.message.includes(listed),
  );
  const key = refusal === undefined ? texts.otherwise : texts[refusal];
  return new Error(key ? i18n.t(key) : error.message, { cause: error });
}

/** The text to show for something caught: its own message, else the fallback. */
export function getErrorMessage(
  error: unknown,
  fallback: string = i18n.t("common.genericError"),
): string {
  return error instanceof Error && isForReaders(error) ? error.message : fallback;
}

/** A bare code, such as "not_found", and what the system says of a lost connection help nobody. */
function isForReaders({ name, message }: Error): boolean {
  const isCode = /^[a-z]+(_[a-z]+)+$/.test(message);
  return message !== "" && !isCode && name !== "TypeError" && !message.startsWith("TypeError: ");
}
