import type { Session } from "@supabase/supabase-js";
import { createContext, type ReactNode, use, useEffect, useState } from "react";

import { isSupabaseConfigured, supabase } from "@/backend/client";

import { requestPasswordReset, resetPassword } from "./resetPassword";
import { signIn } from "./signIn";
import { signOut } from "./signOut";
import { resendEmailCode, signUp, verifyEmailCode } from "./signUp";

interface AuthContextValue {
  session: Session | null;
  /** Until the stored session has been read. */
  isLoading: boolean;
  /** A build without a backend: nobody can sign in. */
  isGuestMode: boolean;
  /** The reset code has signed the reader in, but the new password isn't saved yet. */
  isResettingPassword: boolean;
  /** The address whose sign-up code is awaited. */
  pendingEmail: string | null;
  setPendingEmail: (email: string | null) => void;
  signIn: typeof signIn;
  signUp: typeof signUp;
  verifyEmailCode: typeof verifyEmailCode;
  resendEmailCode: typeof resendEmailCode;
  requestPasswordReset: typeof requestPasswordReset;
  resetPassword: typeof resetPassword;
  signOut: typeof signOut;
}

const AuthContext = createContext<AuthContextValue | null>(null);

export function useAuth(): AuthContextValue {
  const auth = use(AuthContext);
  if (!auth) throw new Error("useAuth must be used inside <AuthProvider>");
  return auth;
}

/**
 * Who is signed in, and everything a reader does with their account. No operation gives back a
 * session: a new one arrives here by itself, and the root navigator then moves on.
 */
export function AuthProvider({ children }: { children: ReactNode }) {
  const [session, setSession] = useState<Session | null>(null);
  const [isLoading, setIsLoading] = useState(isSupabaseConfigured);
  const [isResettingPassword, setIsResettingPassword] = useState(false);
  const [pendingEmail, setPendingEmail] = useState<string | null>(null);

  useEffect(() => {
    if (!isSupabaseConfigured) return;

    void readStoredSession().then((stored) => {
      setSession(stored);
      setIsLoading(false);
    });
    const { data } = supabase.auth.onAuthStateChange((_event, next) => setSession(next));
    return () => data.subscription.unsubscribe();
  }, []);

  const value: AuthContextValue = {
    session,
    isLoading,
    isGuestMode: !isSupabaseConfigured,
    isResettingPassword,
    pendingEmail,
    setPendingEmail,
    signIn,
    async signUp(email, password, username) {
      const result = await signUp(email, password, username);
      if (result.needsEmailCode) setPendingEmail(email);
      return result;
    },
    async verifyEmailCode(email, code) {
      await verifyEmailCode(email, code);
      setPendingEmail(null);
    },
    resendEmailCode,
    requestPasswordReset,
    async resetPassword(email, code, newPassword) {
      setIsResettingPassword(true);
      try {
        await resetPassword(email, code, newPassword);
      } finally {
        setIsResettingPassword(false);
      }
    },
    signOut,
  };
  return <AuthContext value={value}>{children}</AuthContext>;
}

/** A session that can't be read counts as none: the reader signs in again. */
async function readStoredSession(): Promise<Session | null> {
  try {
    return (await supabase.auth.getSession()).data.session;
  } catch {
    return null;
  }
}
