import { type DimensionValue, View } from "react-native";

import { useIsOnRaisedSurface } from "./raisedSurface";
import { Spacing } from "./theme";
import { useTheme } from "./useTheme";

interface PlaceholderBlockProps {
  width?: DimensionValue;
  height: number;
  /** Takes an equal part of its row. */
  isShared?: boolean;
  radius?: number;
}

/** Stands where a text, a picture or a button will be, while a page is awaited. */
export function PlaceholderBlock({
  width = "100%",
  height,
  isShared = false,
  radius = Spacing.one,
}: PlaceholderBlockProps) {
  const { backgroundElement, backgroundSelected } = useTheme();
  const backgroundColor = useIsOnRaisedSurface() ? backgroundSelected : backgroundElement;
  return (
    <View
      aria-hidden
      style={[
        { height, borderRadius: radius, backgroundColor },
        isShared ? { flex: 1 } : { width },
      ]}
    />
  );
}
