import type { BottomTabBarButtonProps } from "expo-router/js-tabs";
import { PlatformPressable } from "expo-router/react-navigation";

import { getTabStartHref } from "@/navigation/tabs";

/**
 * A tab's button always points at the tab's start, not at the page last shown in it. `onTouch` hears of a press
 * before it has ended.
 */
export function renderTabBarButton(routeName: string, onTouch?: () => void) {
  return function TabBarButton(props: BottomTabBarButtonProps) {
    return (
      <PlatformPressable
        {...props}
        href={getTabStartHref(routeName) ?? props.href}
        onPressIn={onTouch}
      />
    );
  };
}
