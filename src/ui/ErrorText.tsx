import type { StyleProp, TextStyle } from "react-native";

import { ThemedText } from "./ThemedText";

interface ErrorTextProps {
  message: string | null | undefined;
  style?: StyleProp<TextStyle>;
}

/** What went wrong, under the control that failed. Nothing without a message. */
export function ErrorText({ message, style }: ErrorTextProps) {
  if (!message) return null;
  return (
    <ThemedText type="small" themeColor="danger" role="alert" aria-live="assertive" style={style}>
      {message}
    </ThemedText>
  );
}
