import type { View } from "react-native";

export const takeFocus = (control: View) => control.focus();

export const focusInBrowser = (control: { focus: () => void } | null) => control?.focus();
