import { StyleSheet, View, type ViewProps } from "react-native";

import { Spacing } from "./theme";
import { useTheme } from "./useTheme";

/** One thing among others on a page, or a form that belongs to it. */
export function Card({ style, ...props }: ViewProps) {
  const { border } = useTheme();
  return <View {...props} style={[styles.card, { borderColor: border }, style]} />;
}

const styles = StyleSheet.create({
  card: { borderWidth: 1, borderRadius: Spacing.two, padding: Spacing.three, gap: Spacing.two },
});
