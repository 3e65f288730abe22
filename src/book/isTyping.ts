import { Keyboard, TextInput } from "react-native";

export function isTyping(): boolean {
  return TextInput.State.currentlyFocusedInput() !== null || Keyboard.isVisible();
}
