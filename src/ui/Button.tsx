import type { ComponentType, Ref } from "react";
import { type ColorValue, Pressable, StyleSheet, View } from "react-native";

import { useColorScheme } from "./displayPreferences";
import { LoadingIndicator } from "./LoadingIndicator";
import { Outlines, Spacing, type ThemeColorName } from "./theme";
import { ThemedText } from "./ThemedText";
import { useTheme } from "./useTheme";

export type IconComponent = ComponentType<{ size?: number; color?: ColorValue }>;

interface ButtonProps {
  label: string;
  onPress: () => void;
  variant?: "primary" | "secondary" | "ghost";
  /** A flexible one is small, and shares a narrow line with others. */
  size?: "regular" | "small" | "flexible";
  /** The button keeps its size, shows a spinner and can't be pressed. */
  loading?: boolean;
  disabled?: boolean;
  icon?: IconComponent;
  /** What a screen reader says, where the label alone doesn't tell enough. */
  accessibilityLabel?: string;
  testID?: string;
  ref?: Ref<View>;
}

export function Button({
  label,
  onPress,
  variant = "primary",
  size = "regular",
  loading = false,
  disabled = false,
  icon: Icon,
  accessibilityLabel = label,
  testID,
  ref,
}: ButtonProps) {
  const palette = useTheme();
  const outline = Outlines[useColorScheme()];
  const color: ThemeColorName = variant === "primary" ? "background" : "text";
  const isOff = disabled || loading;

  return (
    <Pressable
      ref={ref}
      role="button"
      aria-label={accessibilityLabel}
      aria-disabled={isOff}
      aria-busy={loading}
      disabled={isOff}
      onPress={onPress}
      testID={testID}
      style={({ pressed }) => [
        styles.button,
        styles[size],
        variant === "primary" && { backgroundColor: palette.accent },
        variant === "secondary" && { borderWidth: 1.5, borderColor: outline },
        (pressed || isOff) && styles.dimmed,
      ]}
    >
      <View style={[styles.content, loading && styles.hidden]}>
        {Icon && (
          <View style={styles.icon} aria-hidden>
            <Icon size={18} color={palette[color]} />
          </View>
        )}
        <ThemedText
          type="smallBold"
          themeColor={color}
          textBreakStrategy="simple"
          style={[styles.label, !Icon && styles.wideLabel]}
        >
          {label}
        </ThemedText>
      </View>
      {loading && (
        <View style={styles.spinner}>
          <LoadingIndicator color={palette[color]} />
        </View>
      )}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  button: {
    minHeight: 44,
    borderRadius: Spacing.three,
    justifyContent: "center",
    alignItems: "center",
  },
  regular: { paddingVertical: Spacing.three, paddingHorizontal: Spacing.four },
  small: { paddingVertical: Spacing.two, paddingHorizontal: Spacing.three },
  flexible: { flexGrow: 1, padding: Spacing.two },
  dimmed: { opacity: 0.6 },
  content: {
    alignSelf: "stretch",
    flexDirection: "row",
    justifyContent: "center",
    alignItems: "center",
    gap: Spacing.two,
  },
  hidden: { opacity: 0 },
  icon: { flexShrink: 0 },
  label: { flexShrink: 1, minWidth: 0, textAlign: "center" },
  wideLabel: { flexGrow: 1 },
  spinner: { ...StyleSheet.absoluteFill, justifyContent: "center", alignItems: "center" },
});
