import { Animated, Pressable, StyleSheet, View } from "react-native";

import { LoadingIndicator } from "./LoadingIndicator";
import { PressRoom, Spacing } from "./theme";
import { ThemedText } from "./ThemedText";
import { useDimmed } from "./useDimmed";
import { useGlide } from "./useGlide";
import { useTheme } from "./useTheme";

interface SwitchRowProps {
  label: string;
  help?: string | null;
  isOn: boolean;
  onChange: (isOn: boolean) => void;
  disabled?: boolean;
  /** The change is being saved. */
  isBusy?: boolean;
  /** What a screen reader says, where the label alone doesn't tell enough. */
  accessibilityLabel?: string;
  testID?: string;
}

/** Something that is on or off at once. The whole row is the switch. */
export function SwitchRow({
  label,
  help,
  isOn,
  onChange,
  disabled = false,
  isBusy = false,
  accessibilityLabel = label,
  testID,
}: SwitchRowProps) {
  const palette = useTheme();
  const isDimmed = useDimmed(disabled);
  const way = useGlide(isOn ? 1 : 0, 150);
  const between = (...outputRange: number[] | string[]) =>
    way.interpolate({ inputRange: [0, 1], outputRange });

  return (
    <Pressable
      role="switch"
      aria-label={accessibilityLabel}
      aria-checked={isOn}
      aria-disabled={disabled}
      aria-busy={isBusy}
      disabled={disabled}
      onPress={() => onChange(!isOn)}
      testID={testID}
      style={({ pressed }) => [styles.row, (pressed || isDimmed) && styles.dimmed]}
    >
      <View style={styles.text}>
        <ThemedText>{label}</ThemedText>
        {Boolean(help) && (
          <ThemedText type="small" themeColor="textSecondary">
            {help}
          </ThemedText>
        )}
      </View>
      <Animated.View
        aria-hidden
        style={[
          styles.track,
          {
            // From nothing of the same colour: "transparent" is black, and would show on the way.
            backgroundColor: between(`${palette.accent}00`, palette.accent),
            borderColor: between(palette.textSecondary, palette.accent),
          },
        ]}
      >
        <Animated.View
          style={[
            styles.thumb,
            {
              backgroundColor: between(palette.textSecondary, palette.background),
              transform: [{ translateX: between(0, 20) }, { scale: between(0.8, 1) }],
            },
          ]}
        />
        {isBusy && (
          <View style={[styles.spinner, isOn ? styles.left : styles.right]}>
            <LoadingIndicator color={isOn ? palette.background : palette.accent} />
          </View>
        )}
      </Animated.View>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  row: {
    minHeight: 48,
    flexDirection: "row",
    alignItems: "center",
    gap: Spacing.three,
    ...PressRoom,
    paddingVertical: Spacing.two,
  },
  text: { flex: 1 },
  track: {
    width: 48,
    height: 28,
    padding: Spacing.half,
    borderWidth: 2,
    borderRadius: 14,
  },
  thumb: { width: 20, height: 20, borderRadius: 10 },
  // Takes the place that the thumb leaves free: beside the switch it would push the text together.
  spinner: { position: "absolute", top: Spacing.half },
  left: { left: Spacing.half },
  right: { right: Spacing.half },
  dimmed: { opacity: 0.6 },
});
