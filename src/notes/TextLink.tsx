import type { Ref } from "react";
import { Pressable, StyleSheet, type View } from "react-native";

import { Spacing, type ThemeColorName } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";

interface TextLinkProps {
  label: string;
  /** What a screen reader says, where the label alone doesn't tell enough. */
  accessibilityLabel?: string;
  role?: "link" | "button";
  color?: ThemeColorName;
  onPress: () => void;
  ref?: Ref<View>;
}

/** A small action or link that is nothing but its words, for places with many of them. */
export function TextLink({
  label,
  accessibilityLabel,
  role = "button",
  color = "accent",
  onPress,
  ref,
}: TextLinkProps) {
  return (
    <Pressable
      ref={ref}
      role={role}
      aria-label={accessibilityLabel}
      onPress={onPress}
      hitSlop={Spacing.one}
      style={({ pressed }) => [styles.link, pressed && styles.pressed]}
    >
      <ThemedText type="smallBold" themeColor={color} numberOfLines={1}>
        {label}
      </ThemedText>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  link: {
    minHeight: 36,
    maxWidth: "100%",
    alignSelf: "flex-start",
    justifyContent: "center",
    // Wider than the text, so that a pointer's shade or a focus ring doesn't touch it.
    paddingHorizontal: Spacing.one,
    marginHorizontal: -Spacing.one,
    borderRadius: Spacing.one,
  },
  pressed: { opacity: 0.6 },
});
