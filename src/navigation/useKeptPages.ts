import { useNavigationContainerRef } from "expo-router";
import { useEffect, useState } from "react";
import { Platform } from "react-native";

/** A page that fails again so soon after "Try again" isn't opened a third time. */
const RETRY_MS = 10_000;

let retriedAt = 0;

/**
 * A crash takes the navigators down, and they forget their pages. For the screen that stands in for
 * them: gives the pages back, so that they are there when the app is drawn again, unless that has just
 * failed; the app then begins at its start. Gives what to call before a retry.
 */
export function useKeptPages(): () => void {
  const navigation = useNavigationContainerRef();
  const [pages] = useState(() => navigation.getRootState());
  const [address] = useState(() => (Platform.OS === "web" ? location.href : ""));

  useEffect(() => {
    if (Date.now() - retriedAt < RETRY_MS) return;
    // Only for state that is called stale do new navigators tell the router where they are.
    const routes = pages.routes.map((route) => ({
      ...route,
      state: { ...route.state, stale: true },
    }));
    navigation.resetRoot({ ...pages, routes } as typeof pages);
    if (!address) return;
    // For a reload of the browser. The router is about to write the address of no page at all.
    const timer = setTimeout(() => history.replaceState(history.state, "", address), 0);
    return () => clearTimeout(timer);
  }, [navigation, pages, address]);

  return () => {
    retriedAt = Date.now();
  };
}
