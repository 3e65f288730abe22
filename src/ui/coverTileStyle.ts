import { Platform, type ViewStyle } from "react-native";

interface PressState {
  pressed: boolean;
  /** Known in a browser only. */
  hovered?: boolean;
}

/**
 * How a pressable cover answers. In a browser a pointer lifts it: the shade that other buttons get would
 * show only behind the texts under the cover. (A browser's style sheet yields to a plain object alone.)
 */
export function coverTileStyle({ pressed, hovered }: PressState): ViewStyle {
  const style = { opacity: pressed ? 0.7 : 1 };
  if (Platform.OS !== "web") return style;
  return {
    ...style,
    backgroundImage: "none",
    transitionProperty: "opacity, transform",
    transitionDuration: "120ms",
    transform: [{ translateY: hovered ? -3 : 0 }],
  } as ViewStyle;
}
