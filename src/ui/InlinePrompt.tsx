import { StyleSheet, View } from "react-native";

import { Button } from "./Button";
import { Spacing } from "./theme";
import { ThemedText } from "./ThemedText";
import { useTheme } from "./useTheme";

interface InlinePromptProps {
  message: string;
  primaryLabel: string;
  onPrimary: () => void;
  secondaryLabel: string;
  onSecondary: () => void;
}

/** Asks for a confirmation inside the page. */
export function InlinePrompt(props: InlinePromptProps) {
  const { border } = useTheme();
  return (
    <View aria-live="polite" style={[styles.card, { borderColor: border }]}>
      <ThemedText>{props.message}</ThemedText>
      <Button label={props.primaryLabel} onPress={props.onPrimary} />
      <Button label={props.secondaryLabel} onPress={props.onSecondary} variant="secondary" />
    </View>
  );
}

const styles = StyleSheet.create({
  card: { borderWidth: 1, borderRadius: Spacing.two, padding: Spacing.three, gap: Spacing.two },
});
