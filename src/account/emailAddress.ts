import i18n from "@/backend/i18n";

// What the account service takes. It answers anything else in its own words.
const EMAIL = /^[\w.!#$%&'*+/=?^`{|}~-]+@[a-z\d-]+(\.[a-z\d-]+)+$/i;

/** Fails for an address that mail can't be sent to. */
export function checkEmail(email: string): void {
  if (!EMAIL.test(email)) throw new Error(i18n.t("auth.errors.emailInvalid"));
}
