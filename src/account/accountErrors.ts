import i18n, { type TextKey } from "@/backend/i18n";

/** Texts by error code. `tooMany` serves for status 429 without a listed code. */
export type CodeTexts = { [code: string]: TextKey } & { tooMany?: TextKey; otherwise?: TextKey };

interface CodedError extends Error {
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

/** A refusal as an error for the reader: with our text for its code, else with its own. */
export function toAccountError(error: CodedError, texts = AUTH_ERRORS): Error {
  const key = findText(error, texts);
  return new Error(key ? i18n.t(key) : error.message, { cause: error });
}

function findText(error: CodedError, texts: CodeTexts): TextKey | undefined {
  if (error.code && Object.hasOwn(texts, error.code)) return texts[error.code];
  if (error.status === 429 && texts.tooMany) return texts.tooMany;
  if (texts.otherwise) return texts.otherwise;
  // Only a refusal has words for a reader, not a lost connection or a fault of the backend's own.
  const isRefusal = error.status && error.status >= 400 && error.status < 500;
  return isRefusal ? undefined : "common.genericError";
}
