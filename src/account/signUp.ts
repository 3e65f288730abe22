import { callRpc } from "@/backend/calls";
import { supabase } from "@/backend/client";
import i18n from "@/backend/i18n";
import { makeRequestKey } from "@/backend/requestKey";

import { toAuthError } from "./accountErrors";
import { checkEmail } from "./emailAddress";
import { savePassword } from "./resetPassword";
import { endSessionHere } from "./signOut";

/** What was typed for an account that waits for its code. For the password's sake it is never stored. */
export interface PendingAccount {
  /** Null after signing in by username. */
  email: string | null;
  password: string;
  /** Of a sign-up. */
  username?: string;
  /** With which the account was made: it holds this name until another is saved. */
  firstUsername?: string;
}

/** Tells the backend which unfinished accounts were made here: with a corrected address one takes their username. */
const key = makeRequestKey();

/** Makes an account. Unless it is signed in at once, the address has to be confirmed by a code. */
export async function signUp(
  email: string,
  password: string,
  username: string,
): Promise<{ needsEmailCode: boolean }> {
  checkEmail(email);
  const { data, error } = await supabase.auth.signUp({
    email,
    password,
    options: { data: { username, key } },
  });
  if (error) throw toAuthError(error);
  return { needsEmailCode: data.session === null };
}

/** Confirms the address, and leaves its holder signed in with the password and username that they typed. */
export async function verifyEmailCode(
  email: string,
  code: string,
  { password, username }: PendingAccount,
): Promise<void> {
  const { data, error } = await supabase.auth.verifyOtp({ email, token: code, type: "email" });
  if (error) throw toAuthError(error);

  // The account service keeps what came first: from a stranger who signed up with this address, or before the
  // reader corrected it.
  try {
    const saveError = await savePassword(email, password);
    if (saveError && saveError.code !== "same_password") throw saveError;
    if (username && username !== data.user?.user_metadata.username) {
      await callRpc("change_username", { p_new_username: username });
    }
  } catch {
    // The code has signed the reader in: the app would open, and they'd never learn what is missing.
    await endSessionHere();
    throw new Error(i18n.t("auth.verify.mayBeReady"));
  }
}

export async function resendEmailCode(email: string): Promise<void> {
  const { error } = await supabase.auth.resend({ type: "signup", email });
  if (error) throw toAuthError(error);
}

/** The account, if it was made on the sign-up page and one of these fields of it is typed now. */
export function findSignUp(
  account: PendingAccount | null,
  typedText: string,
  fields: ("email" | "username" | "firstUsername")[] = ["email"],
) {
  const typed = typedText.trim().toLowerCase().replace(/^@/, "");
  const isTyped = fields.some((field) => account?.[field]?.toLowerCase() === typed);
  return account?.firstUsername && isTyped ? account : null;
}
