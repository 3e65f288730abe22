import Check from "lucide-react-native/icons/check";
import { Pressable, StyleSheet, View } from "react-native";

import { Spacing } from "./theme";
import { ThemedText } from "./ThemedText";
import { useTheme } from "./useTheme";

interface OptionBoxProps {
  label: string;
  isSelected: boolean;
  onPress: () => void;
}

/** One of several long choices, each in a frame; the group around them is a "radiogroup". */
export function OptionBox({ label, isSelected, onPress }: OptionBoxProps) {
  const { accent, border } = useTheme();
  return (
    <Pressable
      role="radio"
      aria-checked={isSelected}
      onPress={onPress}
      style={({ pressed }) => [
        styles.box,
        { borderColor: isSelected ? accent : border },
        pressed && styles.dimmed,
      ]}
    >
      <ThemedText type="small" style={styles.label}>
        {label}
      </ThemedText>
      {isSelected && (
        <View aria-hidden>
          <Check size={20} color={accent} />
        </View>
      )}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  box: {
    minHeight: 48,
    flexDirection: "row",
    alignItems: "center",
    gap: Spacing.two,
    padding: Spacing.two + Spacing.one,
    borderWidth: 1,
    borderRadius: Spacing.two,
  },
  label: { flex: 1 },
  dimmed: { opacity: 0.6 },
});
