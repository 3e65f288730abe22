import { ActivityIndicator, type ActivityIndicatorProps } from "react-native";

import { useTheme } from "./useTheme";

export function LoadingIndicator(props: ActivityIndicatorProps) {
  const { accent } = useTheme();
  return <ActivityIndicator color={accent} {...props} />;
}
