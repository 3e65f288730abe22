import { View } from "react-native";
import Svg, { Circle } from "react-native-svg";

import { useTheme } from "@/ui/useTheme";

interface GoalRingProps {
  /** The side of its square. */
  size: number;
  /** How wide its line is. */
  stroke: number;
  /** How much of the goal is reached: 1 or more closes the ring. */
  share: number;
}

/** Fills clockwise from the top. The text beside it says the same. */
export function GoalRing({ size, stroke, share }: GoalRingProps) {
  const { accent, backgroundSelected } = useTheme();
  const shownShare = Math.min(1, Math.max(0, share));
  const centre = size / 2;
  const radius = (size - stroke) / 2;
  const length = 2 * Math.PI * radius;
  const circle = { cx: centre, cy: centre, r: radius, strokeWidth: stroke, fill: "none" };

  return (
    <View aria-hidden>
      <Svg width={size} height={size}>
        <Circle {...circle} stroke={backgroundSelected} />
        {shownShare > 0 && (
          <Circle
            {...circle}
            stroke={accent}
            strokeLinecap="round"
            strokeDasharray={[length * shownShare, length]}
            transform={`rotate(-90 ${centre} ${centre})`}
          />
        )}
      </Svg>
    </View>
  );
}
