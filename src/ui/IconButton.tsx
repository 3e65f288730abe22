import { Pressable, StyleSheet, View } from "react-native";

import type { IconComponent } from "./Button";
import { LoadingIndicator } from "./LoadingIndicator";
import { pressedState } from "./pressedState";
import { useIsOnRaisedSurface } from "./raisedSurface";
import type { ThemePalette } from "./theme";
import { ThemedText } from "./ThemedText";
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
  /** A number on its corner, which the label tells too. */
  badge?: string | null;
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
  badge,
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
      {...pressedState(isSelected)}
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
      {badge && (
        <View aria-hidden style={[styles.badge, { backgroundColor: palette.accent }]}>
          <ThemedText type="smallBold" themeColor="background" style={styles.count}>
            {badge}
          </ThemedText>
        </View>
      )}
    </Pressable>
  );
}

function getLook(palette: ThemePalette, idleFill: string, isSelected: boolean, isPlain: boolean) {
  if (isSelected) return { fill: palette.accentSurface, icon: palette.accent };
  if (isPlain) return { fill: "transparent", icon: palette.textSecondary };
  return { fill: idleFill, icon: palette.text };
}

const styles = StyleSheet.create({
  badge: {
    position: "absolute",
    top: 0,
    right: 0,
    minWidth: 18,
    height: 18,
    paddingHorizontal: 4,
    borderRadius: 9,
    justifyContent: "center",
    alignItems: "center",
  },
  count: { fontSize: 12, lineHeight: 16 },
  button: {
    width: 44,
    height: 44,
    borderRadius: 22,
    justifyContent: "center",
    alignItems: "center",
  },
  dimmed: { opacity: 0.6 },
});
