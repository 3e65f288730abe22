import { Stack, useSegments } from "expo-router";
import * as SplashScreen from "expo-splash-screen";
import { useEffect } from "react";

import { useAuth } from "@/account/AuthProvider";
import { recordCrashRoute, useCrashReportSending } from "@/crash/reporting";
import { useAppUpdate } from "@/navigation/AppUpdateProvider";
import { usePushNotifications } from "@/notifications/usePushNotifications";

import { UpdateRequiredScreen } from "./UpdateRequiredScreen";
import { useDocumentTitle } from "./useDocumentTitle";

/** Lets signed-in readers and guests into the tabs, everybody else to the account pages. */
export function RootNavigator() {
  const { session, isLoading, isGuestMode, isResettingPassword } = useAuth();
  const { status } = useAppUpdate();
  const isAppOpen = isGuestMode || (session !== null && !isResettingPassword);

  useDocumentTitle();
  useCrashReportSending(session !== null);
  // The session may be there first, but a tapped notification opens its page in the navigator below.
  usePushNotifications(!isLoading && session !== null && !isResettingPassword);
  useEffect(() => {
    if (!isLoading) void SplashScreen.hideAsync();
  }, [isLoading]);

  return (
    <>
      {!isLoading && (
        <Stack screenOptions={{ headerShown: false }}>
          <Stack.Protected guard={isAppOpen}>
            <Stack.Screen name="(tabs)" />
            <Stack.Screen name="+not-found" />
          </Stack.Protected>
          <Stack.Protected guard={!isAppOpen}>
            <Stack.Screen name="(auth)" />
          </Stack.Protected>
          <Stack.Screen name="join" />
        </Stack>
      )}
      <RouteWatcher />
      {!isLoading && status.kind === "required" && (
        <UpdateRequiredScreen release={status.release} />
      )}
    </>
  );
}

/** Stands apart from the navigator: each page that is opened draws this anew, and would draw all pages with it. */
function RouteWatcher() {
  const segments = useSegments();
  useEffect(() => recordCrashRoute(segments), [segments]);
  return null;
}
