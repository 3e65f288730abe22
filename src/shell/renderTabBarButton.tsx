import type { BottomTabBarButtonProps } from "expo-router/js-tabs";
import { PlatformPressable } from "expo-router/react-navigation";

import { getTabStartHref } from "@/navigation/tabs";

/** A tab's button always points at the tab's start, not at the page last shown in it. */
export function renderTabBarButton(routeName: string) {
  return function TabBarButton(props: BottomTabBarButtonProps) {
    return <PlatformPressable {...props} href={getTabStartHref(routeName) ?? props.href} />;
  };
}
