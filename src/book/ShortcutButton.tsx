import { Pressable, StyleSheet, View } from "react-native";

import type { IconComponent } from "@/ui/Button";
import { pressedState } from "@/ui/pressedState";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { useTheme } from "@/ui/useTheme";

interface ShortcutButtonProps {
  label: string;
  hint: string;
  icon: IconComponent;
  isIconAfter?: boolean;
  isSelected?: boolean;
  /** What was pressed is being saved. */
  isBusy?: boolean;
  onPress: () => void;
}

/** One of the things a reader does with a book most often. */
export function ShortcutButton(props: ShortcutButtonProps) {
  const { label, hint, icon: Icon, isIconAfter = false, isSelected, isBusy } = props;
  const palette = useTheme();
  const color = isSelected ? "accent" : "text";
  const icon = (
    <View aria-hidden>
      <Icon size={18} color={palette[color]} />
    </View>
  );

  return (
    <Pressable
      role="button"
      aria-label={label}
      accessibilityHint={hint}
      {...pressedState(isSelected)}
      aria-busy={isBusy}
      onPress={props.onPress}
      style={({ pressed }) => [
        styles.button,
        { backgroundColor: isSelected ? palette.accentSurface : palette.backgroundElement },
        (pressed || isBusy) && styles.pressed,
      ]}
    >
      {!isIconAfter && icon}
      <ThemedText type="smallBold" themeColor={color} style={styles.label}>
        {label}
      </ThemedText>
      {isIconAfter && icon}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  button: {
    flexGrow: 1,
    minHeight: 44,
    flexDirection: "row",
    justifyContent: "center",
    alignItems: "center",
    gap: Spacing.one,
    paddingVertical: Spacing.two,
    paddingHorizontal: Spacing.two,
    borderRadius: Spacing.two + Spacing.one,
  },
  pressed: { opacity: 0.6 },
  label: { flexShrink: 1, textAlign: "center" },
});
