import type { ReactNode } from "react";
import { Pressable, StyleSheet, View } from "react-native";

import { PickMark } from "./PickMark";
import { PressRoom, Spacing } from "./theme";
import { ThemedText } from "./ThemedText";
import { useTheme } from "./useTheme";

interface PickRowProps {
  label: string;
  detail?: string | null;
  /** Before the text, such as a cover or an avatar. */
  picture?: ReactNode;
  isSelected: boolean;
  onPress: () => void;
  disabled?: boolean;
  testID?: string;
}

/** One of several things of which a reader may pick more than one. */
export function PickRow({
  label,
  detail,
  picture,
  isSelected,
  onPress,
  disabled = false,
  testID,
}: PickRowProps) {
  const { accentSurface } = useTheme();
  return (
    <Pressable
      role="checkbox"
      aria-label={detail ? `${label}, ${detail}` : label}
      aria-checked={isSelected}
      aria-disabled={disabled}
      disabled={disabled}
      onPress={onPress}
      testID={testID}
      style={({ pressed }) => [
        styles.row,
        isSelected && { backgroundColor: accentSurface },
        pressed && styles.pressed,
        disabled && !isSelected && styles.off,
      ]}
    >
      {picture && <View aria-hidden>{picture}</View>}
      <View style={styles.text}>
        <ThemedText numberOfLines={2}>{label}</ThemedText>
        {Boolean(detail) && (
          <ThemedText type="small" themeColor="textSecondary">
            {detail}
          </ThemedText>
        )}
      </View>
      <PickMark isPicked={isSelected} />
    </Pressable>
  );
}

const styles = StyleSheet.create({
  row: {
    minHeight: 56,
    flexDirection: "row",
    alignItems: "center",
    gap: Spacing.three,
    ...PressRoom,
    paddingVertical: Spacing.two,
  },
  text: { flex: 1 },
  pressed: { opacity: 0.7 },
  off: { opacity: 0.5 },
});
