import Check from "lucide-react-native/icons/check";
import { Pressable, StyleSheet, View } from "react-native";

import { PressRoom, Spacing } from "./theme";
import { ThemedText } from "./ThemedText";
import { useTheme } from "./useTheme";

interface ChoiceRowProps {
  label: string;
  help?: string | null;
  isSelected: boolean;
  onPress: () => void;
  disabled?: boolean;
  /** The first row of its group has no line above it. */
  isFirst?: boolean;
  testID?: string;
}

/** One of several choices that exclude each other; the group around them is a "radiogroup". */
export function ChoiceRow({
  label,
  help,
  isSelected,
  onPress,
  disabled = false,
  isFirst = false,
  testID,
}: ChoiceRowProps) {
  const palette = useTheme();
  return (
    <Pressable
      role="radio"
      aria-checked={isSelected}
      aria-disabled={disabled}
      disabled={disabled}
      onPress={onPress}
      testID={testID}
      style={({ pressed }) => [
        styles.row,
        !isFirst && { borderTopWidth: StyleSheet.hairlineWidth, borderTopColor: palette.border },
        (pressed || disabled) && styles.dimmed,
      ]}
    >
      <View style={styles.text}>
        <ThemedText>{label}</ThemedText>
        {Boolean(help) && (
          <ThemedText type="small" themeColor="textSecondary">
            {help}
          </ThemedText>
        )}
      </View>
      <View style={styles.mark} aria-hidden>
        {isSelected && <Check size={20} color={palette.accent} />}
      </View>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  row: {
    minHeight: 48,
    flexDirection: "row",
    alignItems: "center",
    gap: Spacing.three,
    ...PressRoom,
    paddingVertical: Spacing.two + Spacing.half,
  },
  text: { flex: 1 },
  mark: { width: 20, height: 20 },
  dimmed: { opacity: 0.7 },
});
