import i18n, { type TextKey } from "@/backend/i18n";

/** Texts by error code. `tooMany` serves for status 429 without a listed code. */
export type CodeTexts = { [code: string]: TextKey } & { tooMany?: TextKey; otherwise?: TextKey };

export interface CodedError extends Error {
  code?: string | null;
  status?: number | null;
}

const AUTH_ERRORS: CodeTexts = {
  invalid_credentials: "auth.signIn.errors.invalidCredentials",
  email_not_confirmed: "auth.signIn.errors.emailNotConfirmed",
  otp_expired: "auth.errors.codeExpired",
  over_email_send_rate_limit: "auth.errors.tooManyEmails",
  over_request_rate_limit: "auth.signIn.errors.rateLimited",
  weak_password: "auth.errors.weakPassword",
  email_address_invalid: "auth.errors.emailInvalid",
  tooMany: "auth.signIn.errors.rateLimited",
};

/** Whether this is the answer to a wrong password, or to an unknown reader. */
export function isWrongPassword(failure: unknown): boolean {
  const refusal = failure instanceof Error ? (failure.cause as CodedError | undefined) : undefined;
  return refusal?.code === "invalid_credentials";
}

/** A refusal as an error with our text for its code. Without one the page has its own to show. */
export function toAuthError(error: CodedError, texts = AUTH_ERRORS): Error {
  const { code, status } = error;
  const key =
    (code && Object.hasOwn(texts, code) ? texts[code] : undefined) ??
    (status === 429 ? texts.tooMany : undefined) ??
    texts.otherwise;
  return new Error(key ? i18n.t(key) : error.message, { cause: error });
}
