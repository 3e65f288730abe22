import { AccessibilityInfo } from "react-native";

/** Has a screen reader say what no text of the page says by itself, after what it is reading. */
export function announce(text: string): void {
  AccessibilityInfo.announceForAccessibilityWithOptions(text, { queue: true });
}
