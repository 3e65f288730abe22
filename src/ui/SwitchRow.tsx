import { Pressable, StyleSheet, View, type ViewStyle } from "react-native";
import Animated, { type CSSTransitionProperties } from "react-native-reanimated";

import { LoadingIndicator } from "./LoadingIndicator";
import { PressRoom, Spacing } from "./theme";
import { ThemedText } from "./ThemedText";
import { useDimmed } from "./useDimmed";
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
          glide,
          {
            backgroundColor: isOn ? palette.accent : "transparent",
            borderColor: isOn ? palette.accent : palette.textSecondary,
          },
        ]}
      >
        <Animated.View
          style={[
            styles.thumb,
            glide,
            {
              backgroundColor: isOn ? palette.background : palette.textSecondary,
              transform: [{ translateX: isOn ? 20 : 0 }, { scale: isOn ? 1 : 0.8 }],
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

const glide: CSSTransitionProperties<ViewStyle> = {
  transitionProperty: ["backgroundColor", "borderColor", "transform"],
  transitionDuration: 150,
};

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
