import { Pressable, StyleSheet, View } from "react-native";

import type { IconComponent } from "@/ui/Button";
import { useColorScheme } from "@/ui/displayPreferences";
import { LoadingIndicator } from "@/ui/LoadingIndicator";
import { pressedState } from "@/ui/pressedState";
import { Outlines, Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { useDimmed } from "@/ui/useDimmed";
import { useTheme } from "@/ui/useTheme";

interface CardToggleProps {
  label: string;
  hint?: string;
  icon: IconComponent;
  isOn: boolean;
  isBusy: boolean;
  disabled: boolean;
  onPress: () => void;
}

/** Something that is done to a book or not. It keeps its width while that is saved. */
export function CardToggle({ label, hint, icon: Icon, isOn, isBusy, ...props }: CardToggleProps) {
  const palette = useTheme();
  const outline = Outlines[useColorScheme()];
  const color = isOn ? "accent" : "text";
  const isDimmed = useDimmed(props.disabled);
  return (
    <Pressable
      role="button"
      accessibilityHint={hint}
      {...pressedState(isOn)}
      aria-busy={isBusy}
      aria-disabled={props.disabled}
      disabled={props.disabled}
      onPress={props.onPress}
      style={({ pressed }) => [
        styles.toggle,
        isOn
          ? { backgroundColor: palette.accentSurface, borderColor: palette.accent }
          : { borderColor: outline },
        (pressed || isBusy || isDimmed) && styles.pressed,
      ]}
    >
      <View aria-hidden style={styles.icon}>
        {isBusy ? <LoadingIndicator size="small" /> : <Icon size={18} color={palette[color]} />}
      </View>
      <ThemedText type="smallBold" themeColor={color}>
        {label}
      </ThemedText>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  toggle: {
    flexGrow: 1,
    minWidth: 120,
    minHeight: 44,
    flexDirection: "row",
    justifyContent: "center",
    alignItems: "center",
    gap: Spacing.two,
    paddingHorizontal: Spacing.three,
    borderWidth: 1.5,
    borderRadius: Spacing.three,
  },
  icon: { width: 20, alignItems: "center" },
  pressed: { opacity: 0.7 },
});
