import { type ColorValue, StyleSheet, View } from "react-native";

import { Spacing } from "./theme";
import { useTheme } from "./useTheme";

interface ProgressBarProps {
  percent: number;
  label: string;
  /** What a full bar stands for where that isn't 100 percent: screen readers count up to it. */
  max?: number;
  isThin?: boolean;
  /** Places in percent that are marked on the bar, such as the ends of a schedule's sections. */
  marks?: readonly number[];
  markColor?: ColorValue;
}

export function ProgressBar({
  percent,
  label,
  max = 100,
  isThin = false,
  marks = [],
  markColor,
}: ProgressBarProps) {
  const palette = useTheme();
  const share = Math.min(100, Math.max(0, percent));
  const shownMarks = marks.filter((mark) => mark > 0 && mark < 100);

  return (
    <View
      accessible
      role="progressbar"
      aria-label={label}
      aria-valuemin={0}
      aria-valuemax={max}
      aria-valuenow={Math.round((share * max) / 100)}
      style={[styles.track, isThin && styles.thin, { backgroundColor: palette.backgroundSelected }]}
    >
      <View style={[styles.fill, { width: `${share}%`, backgroundColor: palette.accent }]} />
      {shownMarks.map((mark, index) => (
        <View
          // Two sections may end at the same place.
          key={`${index} ${mark}`}
          style={[
            styles.mark,
            { left: `${mark}%`, backgroundColor: markColor ?? palette.backgroundElement },
          ]}
        />
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  track: { height: 8, borderRadius: Spacing.one, overflow: "hidden" },
  thin: { height: 4 },
  fill: { height: "100%", borderRadius: Spacing.one },
  mark: { position: "absolute", top: 0, bottom: 0, width: 2, marginLeft: -1 },
});
