import { Pressable, StyleSheet } from "react-native";

import type { IconComponent } from "./Button";
import { LoadingIndicator } from "./LoadingIndicator";
import { useIsOnRaisedSurface } from "./raisedSurface";
import type { ThemePalette } from "./theme";
import { useTheme } from "./useTheme";

interface IconButtonProps {
  icon: IconComponent;
  /** Spoken, never shown. */
  label: string;
  onPress: () => void;
  disabled?: boolean;
  loading?: boolean;
  /** Given for a button that stays on or off. */
  isSelected?: boolean;
  isPlain?: boolean;
  testID?: string;
}

export function IconButton({
  icon: Icon,
  label,
  onPress,
  disabled = false,
  loading = false,
  isSelected,
  isPlain = false,
  testID,
}: IconButtonProps) {
  const palette = useTheme();
  const isOnRaisedSurface = useIsOnRaisedSurface();
  const idleFill = isOnRaisedSurface ? palette.background : palette.backgroundElement;
  const look = getLook(palette, idleFill, isSelected === true, isPlain);
  const isOff = disabled || loading;

  return (
    <Pressable
      role="button"
      aria-label={label}
      aria-disabled={isOff}
      aria-busy={loading}
      aria-selected={isSelected}
      aria-pressed={isSelected}
      disabled={isOff}
      onPress={onPress}
      testID={testID}
      style={({ pressed }) => [
        styles.button,
        { backgroundColor: look.fill },
        (pressed || isOff) && styles.dimmed,
      ]}
    >
      {loading ? <LoadingIndicator /> : <Icon size={20} color={look.icon} />}
    </Pressable>
  );
}

function getLook(palette: ThemePalette, idleFill: string, isSelected: boolean, isPlain: boolean) {
  if (isSelected) return { fill: palette.accentSurface, icon: palette.accent };
  if (isPlain) return { fill: "transparent", icon: palette.textSecondary };
  return { fill: idleFill, icon: palette.text };
}

const styles = StyleSheet.create({
  button: {
    width: 44,
    height: 44,
    borderRadius: 22,
    justifyContent: "center",
    alignItems: "center",
  },
  dimmed: { opacity: 0.6 },
});
