import { AccessibilityInfo, type View } from "react-native";

/** Leads a screen reader to a control, or in a browser the keyboard. */
export function takeFocus(control: View): void {
  AccessibilityInfo.sendAccessibilityEvent(control, "focus");
}

/** For the control that a keyboard begins with. */
export const focusInBrowser = undefined;
