import type { Session } from "@supabase/supabase-js";
import { createContext, type ReactNode, use, useEffect, useState } from "react";
import { AppState } from "react-native";

import { isSupabaseConfigured, supabase } from "@/backend/client";
import type { TextKey } from "@/backend/i18n";
import { useStable } from "@/ui/hooks";
import { keepFormsOf } from "@/ui/useForm";

import { isAccountGone, leaveDeletedAccount } from "./deleteAccount";
import { requestPasswordReset, resetPassword } from "./resetPassword";
import { signIn } from "./signIn";
import { isSigningOut, signOut } from "./signOut";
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
  /** Why a reader who didn't sign out finds the sign-in page. */
  signInNotice: TextKey | null;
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
  const [signInNotice, setSignInNotice] = useState<TextKey | null>(null);

  useEffect(() => {
    if (!isSupabaseConfigured) return;

    const { data } = supabase.auth.onAuthStateChange((event, next) => {
      // Without a connection the client couldn't renew the session, which is there all the same.
      if (event === "INITIAL_SESSION" && !next) return;
      if (next) keepFormsOf(next.user.id);
      setSession(next);
      if (event === "SIGNED_OUT") setSignInNotice(isSigningOut() ? null : "auth.signIn.signedOut");
    });
    void supabase.auth.getSession().then((stored) => {
      setSession(stored.data.session);
      setIsLoading(false);
    });
    return () => data.subscription.unsubscribe();
  }, []);
  useLeavingDeletedAccount(session);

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
    signInNotice,
  };
  return <AuthContext value={value}>{children}</AuthContext>;
}

/**
 * Another device may have deleted the account. The backend goes on serving this session for up to an hour,
 * as that of a reader without books and settings, so the app asks whenever it is opened.
 */
function useLeavingDeletedAccount(session: Session | null) {
  const userId = session?.user.id;
  const check = useStable(async () => {
    if (session && (await isAccountGone(session))) await leaveDeletedAccount();
  });
  useEffect(() => {
    if (userId === undefined) return;
    void check();
    const subscription = AppState.addEventListener("change", (state) => {
      if (state === "active") void check();
    });
    return () => subscription.remove();
  }, [userId, check]);
}
