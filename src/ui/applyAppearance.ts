import { Appearance } from "react-native";

/** Makes what the phone draws itself, such as dialogs and the keyboard, follow the choice. */
export function applyAppearance(preference: "system" | "light" | "dark"): void {
  Appearance.setColorScheme(preference === "system" ? "unspecified" : preference);
}
