import { type Ref, useState } from "react";
import { StyleSheet, TextInput, View } from "react-native";

import { toPlainDigits } from "@/backend/text";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { useTheme } from "@/ui/useTheme";

export const CODE_LENGTH = 6;

interface CodeInputProps {
  label: string;
  value: string;
  onChangeText: (code: string) => void;
  /** Called with the last digit typed, or at once with a pasted code. */
  onComplete?: (code: string) => void;
  onSubmitEditing: () => void;
  autoFocus?: boolean;
  ref?: Ref<TextInput>;
}

/** A box for each digit, and over them one invisible field that takes typing, pasting and autofill. */
export function CodeInput({ label, value, onChangeText, onComplete, ...input }: CodeInputProps) {
  const palette = useTheme();
  const [isFocused, setIsFocused] = useState(false);
  const activeBox = Math.min(value.length, CODE_LENGTH - 1);

  function takeText(text: string) {
    const code = toPlainDigits(text)
      .replace(/[^0-9]/g, "")
      .slice(0, CODE_LENGTH);
    onChangeText(code);
    // A key pressed after the last digit changes nothing and completes nothing.
    if (code.length === CODE_LENGTH && code !== value) onComplete?.(code);
  }

  return (
    <View>
      <View style={styles.boxes} aria-hidden importantForAccessibility="no-hide-descendants">
        {Array.from({ length: CODE_LENGTH }, (_, position) => (
          <View
            key={position}
            style={[
              styles.box,
              { backgroundColor: palette.backgroundElement },
              isFocused && position === activeBox && { borderColor: palette.text },
            ]}
          >
            <ThemedText type="subtitle" style={styles.digit}>
              {value[position]}
            </ThemedText>
          </View>
        ))}
      </View>
      <View style={styles.overlay}>
        <TextInput
          {...input}
          aria-label={label}
          style={styles.input}
          value={value}
          onChangeText={takeText}
          onFocus={() => setIsFocused(true)}
          onBlur={() => setIsFocused(false)}
          autoComplete="one-time-code"
          keyboardType="number-pad"
          inputMode="numeric"
          // A browser knows only the second of these.
          submitBehavior="submit"
          blurOnSubmit={false}
          caretHidden
        />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  boxes: { flexDirection: "row", justifyContent: "center", gap: Spacing.two },
  box: {
    // Narrower where six boxes don't fit.
    flexBasis: 48,
    flexShrink: 1,
    height: 56,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: Spacing.two,
    borderWidth: 2,
    borderColor: "transparent",
  },
  digit: { fontSize: 24, lineHeight: 30 },
  // Hides the browser's focus ring too: the active box is marked instead.
  overlay: { ...StyleSheet.absoluteFill, opacity: 0.01 },
  input: { flex: 1, color: "transparent" },
});
