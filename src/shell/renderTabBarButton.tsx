import type { BottomTabBarButtonProps } from "expo-router/js-tabs";
import { PlatformPressable } from "expo-router/react-navigation";

import { readInboxEarly } from "@/chat/inbox/useInbox";
import { getTabStartHref } from "@/navigation/tabs";

/** What a tab's start asks for, as soon as the finger is down. */
const EARLY_READS: Partial<Record<string, () => void>> = {
  "(messages)": () => readInboxEarly(),
};

/** A tab's button always points at the tab's start, not at the page last shown in it. */
export function renderTabBarButton(routeName: string) {
  return function TabBarButton(props: BottomTabBarButtonProps) {
    const isShown = props["aria-selected"];
    return (
      <PlatformPressable
        {...props}
        href={getTabStartHref(routeName) ?? props.href}
        onPressIn={isShown ? undefined : EARLY_READS[routeName]}
      />
    );
  };
}
