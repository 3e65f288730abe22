import { Platform, StyleSheet } from "react-native";

import { Button } from "./Button";
import { Card } from "./Card";
import { DOUBLE_TAP_MS, useJustShown } from "./doubleTap";
import { focusInBrowser } from "./takeFocus";
import { ThemedText } from "./ThemedText";

interface InlinePromptProps {
  message: string;
  primaryLabel: string;
  onPrimary: () => void;
  /** The way back, at which a keyboard begins. */
  secondaryLabel: string;
  onSecondary: () => void;
  /** The answer is being carried out. */
  isBusy?: boolean;
}

/** Asks for a confirmation inside the page. The tap that brought the question can't answer it. */
export function InlinePrompt({ message, isBusy = false, ...props }: InlinePromptProps) {
  const isJustShown = useJustShown(message);
  return (
    <Card
      key={message}
      aria-live="polite"
      onStartShouldSetResponderCapture={isJustShown}
      style={styles.untouchableAtFirst}
    >
      <ThemedText>{message}</ThemedText>
      <Button label={props.primaryLabel} onPress={props.onPrimary} loading={isBusy} />
      <Button
        ref={focusInBrowser}
        label={props.secondaryLabel}
        onPress={props.onSecondary}
        variant="secondary"
        disabled={isBusy}
      />
    </Card>
  );
}

const styles = StyleSheet.create({
  // A browser's clicks pass by what React Native asks first.
  untouchableAtFirst:
    Platform.OS === "web"
      ? ({
          animationKeyframes: { from: { pointerEvents: "none" } },
          animationDelay: `${DOUBLE_TAP_MS}ms`,
          animationDuration: "1ms",
          animationFillMode: "backwards",
        } as object)
      : {},
});
