import { View, type ViewProps } from "react-native";

import type { ThemeColorName } from "./theme";
import { useTheme } from "./useTheme";

interface ThemedViewProps extends ViewProps {
  type?: ThemeColorName;
}

export function ThemedView({ type = "background", style, ...props }: ThemedViewProps) {
  const palette = useTheme();
  return <View {...props} style={[{ backgroundColor: palette[type] }, style]} />;
}
