import type { TFunction } from "i18next";
import type { AccessibilityProps } from "react-native";

/** Offers a long press to readers who use a screen reader and can't hold a finger on a book. */
export function selectByLongPress(
  t: TFunction,
  onLongPress: (() => void) | undefined,
): AccessibilityProps {
  if (!onLongPress) return {};
  return {
    accessibilityActions: [{ name: "longpress", label: t("library.select.action") }],
    onAccessibilityAction: ({ nativeEvent }) => {
      if (nativeEvent.actionName === "longpress") onLongPress();
    },
  };
}
