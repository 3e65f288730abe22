import i18n, { type TextKey } from "@/backend/i18n";

const MIN_PASSWORD_LENGTH = 8;
/** What follows would not count. */
const MAX_PASSWORD_BYTES = 72;

/** A new password as it is typed: twice. */
export interface NewPassword {
  password: string;
  confirmation: string;
}

/** The password, or a failure with what is wrong with it; only the backend can say whether it is too easy. */
export function checkNewPassword({ password, confirmation }: NewPassword): string {
  if (password.length < MIN_PASSWORD_LENGTH) {
    throw new Error(i18n.t("auth.signUp.errors.passwordTooShort"));
  }
  if (new TextEncoder().encode(password).length > MAX_PASSWORD_BYTES) {
    throw new Error(i18n.t("auth.signUp.errors.passwordTooLong"));
  }
  if (password !== confirmation) throw new Error(i18n.t("auth.signUp.errors.passwordsDontMatch"));
  return password;
}

/** Says nothing as long as the second text may still become the first. */
export function getConfirmationHint({ password, confirmation }: NewPassword): {
  key: TextKey;
  tone: "success" | "danger";
} | null {
  if (confirmation !== "" && confirmation === password) {
    return { key: "auth.signUp.passwordsMatch", tone: "success" };
  }
  if (!password.startsWith(confirmation)) {
    return { key: "auth.signUp.errors.passwordsDontMatch", tone: "danger" };
  }
  return null;
}
