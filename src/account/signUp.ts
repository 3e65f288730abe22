import { supabase } from "@/backend/client";

import { toAuthError } from "./accountErrors";
import { checkEmail } from "./emailAddress";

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
    options: { data: { username } },
  });
  if (error) throw toAuthError(error);
  return { needsEmailCode: data.session === null };
}

export async function verifyEmailCode(email: string, code: string): Promise<void> {
  const { error } = await supabase.auth.verifyOtp({ email, token: code, type: "email" });
  if (error) throw toAuthError(error);
}

export async function resendEmailCode(email: string): Promise<void> {
  const { error } = await supabase.auth.resend({ type: "signup", email });
  if (error) throw toAuthError(error);
}

/** Whether the address typed on the sign-up page is the one that still waits for its code. */
export function isResumingSignUp(pendingEmail: string | null, typedEmail: string): boolean {
  const typed = typedEmail.trim().toLowerCase();
  return typed !== "" && typed === pendingEmail?.trim().toLowerCase();
}
