import Svg, { Circle, Text } from "react-native-svg";

import { Fonts } from "@/ui/theme";
import { useTheme } from "@/ui/useTheme";

/** The dictionary's name as a round mark. The line beside it says the same. */
export function MerriamWebsterMark() {
  const { text, background } = useTheme();
  const words = {
    fontFamily: Fonts.serif,
    fill: background,
    fontSize: 9.5,
    fontWeight: "700",
    textAnchor: "middle",
  } as const;
  return (
    <Svg width={50} height={50} viewBox="0 0 50 50" aria-hidden>
      <Circle cx={25} cy={25} r={25} fill={text} />
      <Text {...words} x={25} y={24}>
        Merriam-
      </Text>
      <Text {...words} x={25} y={34}>
        Webster
      </Text>
    </Svg>
  );
}
