import i18n, { type TextKey } from "@/backend/i18n";

const MIN_PASSWORD_LENGTH = 8;

/** A new password as it is typed: twice. */
export interface NewPassword {
  password: string;
  confirmation: string;
}

/** Fails with what is wrong with the password; only the backend can say whether it is too easy. */
export function checkNewPassword({ password, confirmation }: NewPassword): void {
  if (password.length < MIN_PASSWORD_LENGTH) {
    throw new Error(i18n.t("auth.signUp.errors.passwordTooShort"));
  }
  if (password !== confirmation) throw new Error(i18n.t("auth.signUp.errors.passwordsDontMatch"));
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
