import { Pressable, StyleSheet } from "react-native";

import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { useTheme } from "@/ui/useTheme";

interface LinkChipProps {
  label: string;
  spokenLabel: string;
  isStrong?: boolean;
  onPress: () => void;
}

/** A genre or tag that leads to its other books. */
export function LinkChip({ label, spokenLabel, isStrong = false, onPress }: LinkChipProps) {
  const { backgroundElement } = useTheme();
  return (
    <Pressable
      role="link"
      aria-label={spokenLabel}
      hitSlop={Spacing.one}
      onPress={onPress}
      style={({ pressed }) => [
        styles.chip,
        { backgroundColor: backgroundElement },
        pressed && styles.pressed,
      ]}
    >
      <ThemedText
        type={isStrong ? "smallBold" : "small"}
        themeColor={isStrong ? "text" : "textSecondary"}
      >
        {label}
      </ThemedText>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  chip: {
    minHeight: 36,
    justifyContent: "center",
    paddingVertical: Spacing.one,
    paddingHorizontal: Spacing.three,
    borderRadius: 18,
  },
  pressed: { opacity: 0.6 },
});
