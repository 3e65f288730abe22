import { Pressable, StyleSheet, View } from "react-native";

import type { IconComponent } from "./Button";
import { pressedState } from "./pressedState";
import { useIsOnRaisedSurface } from "./raisedSurface";
import { Spacing } from "./theme";
import { ThemedText } from "./ThemedText";
import { useTheme } from "./useTheme";

interface ChipProps {
  label: string;
  isSelected: boolean;
  onPress: () => void;
  icon?: IconComponent;
  /** What a screen reader says, where the label alone doesn't tell enough. */
  accessibilityLabel?: string;
  /** "radio" within a `ChipChoice`. */
  role?: "button" | "radio";
  disabled?: boolean;
  testID?: string;
}

export function Chip({
  label,
  isSelected,
  onPress,
  icon: Icon,
  accessibilityLabel,
  role = "button",
  disabled = false,
  testID,
}: ChipProps) {
  const palette = useTheme();
  const isOnRaisedSurface = useIsOnRaisedSurface();
  const color = isSelected ? "accent" : "text";
  const idleFill = isOnRaisedSurface ? palette.background : palette.backgroundElement;

  return (
    <Pressable
      role={role}
      aria-label={accessibilityLabel}
      {...(role === "radio" ? { "aria-checked": isSelected } : pressedState(isSelected))}
      aria-disabled={disabled}
      disabled={disabled}
      onPress={onPress}
      testID={testID}
      // The pill is lower than a finger needs.
      hitSlop={Spacing.one}
      style={({ pressed }) => [
        styles.chip,
        isSelected
          ? { backgroundColor: palette.accentSurface, borderColor: palette.accent }
          : { backgroundColor: idleFill },
        (pressed || disabled) && styles.dimmed,
      ]}
    >
      {Icon && (
        <View aria-hidden>
          <Icon size={16} color={palette[color]} />
        </View>
      )}
      <ThemedText
        type="smallBold"
        themeColor={color}
        textBreakStrategy="simple"
        style={styles.label}
      >
        {label}
      </ThemedText>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  chip: {
    maxWidth: "100%",
    flexDirection: "row",
    justifyContent: "center",
    alignItems: "center",
    gap: Spacing.one,
    paddingVertical: Spacing.two,
    paddingHorizontal: Spacing.three,
    borderRadius: Spacing.five,
    borderWidth: 1,
    borderColor: "transparent",
  },
  label: { flexShrink: 1, minWidth: 0 },
  dimmed: { opacity: 0.7 },
});
