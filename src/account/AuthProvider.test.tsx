import { act, renderHook, waitFor } from "@testing-library/react-native";

import { supabase } from "@/backend/client";

import { addReader, sql } from "../../local/testing/readers";
import { AuthProvider, useAuth } from "./AuthProvider";

test("a failed password reset never opens the app", async () => {
  const { email, password } = await addReader();
  const opened: boolean[] = [];
  const { result } = renderHook(
    () => {
      const auth = useAuth();
      opened.push(auth.session !== null && !auth.isResettingPassword);
      return auth;
    },
    { wrapper: AuthProvider },
  );
  await waitFor(() => expect(result.current.isLoading).toBe(false));

  await result.current.requestPasswordReset(email);
  const [mail] = await sql<{ body: string }>(
    "select body from auth.local_mail where address = $1",
    [email],
  );
  const code = /\d{6}/.exec(mail?.body ?? "")?.[0] ?? "no code";
  const onSession = jest.fn();
  const { data } = supabase.auth.onAuthStateChange((_event, session) => session && onSession());
  await act(() =>
    expect(result.current.resetPassword(email, code, password)).rejects.toThrow("current password"),
  );
  data.subscription.unsubscribe();

  expect(onSession).toHaveBeenCalled();
  expect(opened).not.toContain(true);
  expect(result.current).toMatchObject({ session: null, isResettingPassword: false });
});

test("a build without a backend starts as a guest and asks nobody", () => {
  jest.isolateModules(() => {
    jest.replaceProperty(process, "env", { NODE_ENV: "test" });
    const fetch = jest.spyOn(globalThis, "fetch");
    const guest = jest.requireActual<typeof import("./AuthProvider")>("./AuthProvider");
    const testing = jest.requireActual<typeof import("@testing-library/react-native/pure")>(
      "@testing-library/react-native/pure",
    );
    const { result } = testing.renderHook(() => guest.useAuth(), { wrapper: guest.AuthProvider });

    expect(result.current).toMatchObject({ isGuestMode: true, isLoading: false, session: null });
    expect(fetch).not.toHaveBeenCalled();
    jest.restoreAllMocks();
  });
});
