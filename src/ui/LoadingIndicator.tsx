import { ActivityIndicator, type ActivityIndicatorProps } from "react-native";

import { useTheme } from "./useTheme";

/** Its label is said when it appears. */
export function LoadingIndicator({ "aria-label": label, ...props }: ActivityIndicatorProps) {
  const { accent } = useTheme();
  return (
    <ActivityIndicator
      color={accent}
      // The phone's own spinner gets all properties as they are, and knows no "aria-" ones.
      accessibilityLabel={label}
      accessibilityLiveRegion={label ? "polite" : undefined}
      {...props}
    />
  );
}
