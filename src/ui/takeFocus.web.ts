import type { View } from "react-native";

export const takeFocus = (control: View) => control.focus();
