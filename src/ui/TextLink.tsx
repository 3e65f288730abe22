import type { Ref } from "react";
import { Pressable, type PressableProps, StyleSheet, View } from "react-native";

import type { IconComponent } from "./Button";
import { Spacing, type ThemeColorName } from "./theme";
import { ThemedText } from "./ThemedText";
import { useTheme } from "./useTheme";

interface TextLinkProps extends Pick<
  PressableProps,
  "onPress" | "accessibilityHint" | "aria-expanded"
> {
  label: string;
  /** What a screen reader says, where the label alone doesn't tell enough. */
  accessibilityLabel?: string;
  /** A link may be a long title, and stays on its line. */
  role?: "link" | "button";
  color?: ThemeColorName;
  icon?: IconComponent;
  /** No higher and no bolder than the text around it. */
  isInText?: boolean;
  ref?: Ref<View>;
}

/** A small action or link that is nothing but its words, for places with many of them. */
export function TextLink({
  label,
  accessibilityLabel,
  role = "button",
  color = "accent",
  icon: Icon,
  isInText = false,
  ...props
}: TextLinkProps) {
  const palette = useTheme();
  return (
    <Pressable
      {...props}
      role={role}
      aria-label={accessibilityLabel}
      hitSlop={isInText ? Spacing.two : Spacing.one}
      style={({ pressed }) => [styles.link, !isInText && styles.high, pressed && styles.pressed]}
    >
      {Icon && (
        <View aria-hidden>
          <Icon size={18} color={palette[color]} />
        </View>
      )}
      <ThemedText
        type={isInText ? "small" : "smallBold"}
        themeColor={color}
        numberOfLines={role === "link" ? 1 : undefined}
        style={styles.label}
      >
        {label}
      </ThemedText>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  link: {
    maxWidth: "100%",
    flexDirection: "row",
    alignItems: "center",
    alignSelf: "flex-start",
    gap: Spacing.two,
    // Wider than the text, so that a pointer's shade or a focus ring doesn't touch it.
    paddingHorizontal: Spacing.one,
    marginHorizontal: -Spacing.one,
    borderRadius: Spacing.one,
  },
  high: { minHeight: 36 },
  pressed: { opacity: 0.6 },
  label: { flexShrink: 1 },
});
