import type { BottomTabBarButtonProps } from "expo-router/js-tabs";
import { PlatformPressable } from "expo-router/react-navigation";

import { readInboxEarly } from "@/chat/inbox/useInbox";
import { opensTabStart } from "@/navigation/navigation";
import { getTabStartHref, type TabName } from "@/navigation/tabs";

/** A tab's button always points at the tab's start, not at the page last shown in it. */
export function renderTabBarButton(tab: TabName) {
  // The inbox takes longest, so it is asked for as soon as the finger is down.
  const prepare = () => {
    if (tab === "(messages)" && opensTabStart(tab)) readInboxEarly();
  };
  return function TabBarButton(props: BottomTabBarButtonProps) {
    return (
      <PlatformPressable {...props} href={getTabStartHref(tab) ?? props.href} onPressIn={prepare} />
    );
  };
}
