import { Stack, useSegments } from "expo-router";
import * as SplashScreen from "expo-splash-screen";
import { useEffect } from "react";

import { useAuth } from "@/account/AuthProvider";
import { recordCrashRoute, useCrashReportSending } from "@/crash/reporting";
import { useAppUpdate } from "@/navigation/AppUpdateProvider";
import { usePushNotifications } from "@/notifications/usePushNotifications";

import { UpdateRequiredScreen } from "./UpdateRequiredScreen";
import { useDocumentTitle } from "./useDocumentTitle";
import { useReturnToPage } from "./useReturnToPage";

/** Lets signed-in readers and guests into the tabs, everybody else to the account pages. */
export function RootNavigator() {
  const { session, isLoading, isGuestMode, isResettingPassword, signInNotice } = useAuth();
  const { status } = useAppUpdate();
  const segments = useSegments();
  const isAppOpen = isGuestMode || (session !== null && !isResettingPassword);

  useDocumentTitle();
  useReturnToPage(isAppOpen, signInNotice === "auth.signIn.waiting");
  useEffect(() => recordCrashRoute(segments), [segments]);
  useCrashReportSending(session !== null);
  // The session may be there first, but a tapped notification opens its page in the navigator below.
  usePushNotifications(!isLoading && session !== null && !isResettingPassword);
  useEffect(() => {
    if (!isLoading) void SplashScreen.hideAsync();
  }, [isLoading]);

  if (isLoading) return null;
  return (
    <>
      <Stack screenOptions={{ headerShown: false }}>
        <Stack.Protected guard={isAppOpen}>
          <Stack.Screen name="(tabs)" />
        </Stack.Protected>
        <Stack.Protected guard={!isAppOpen}>
          <Stack.Screen name="(auth)" />
        </Stack.Protected>
        <Stack.Screen name="join" />
      </Stack>
      {status.kind === "required" && <UpdateRequiredScreen release={status.release} />}
    </>
  );
}
