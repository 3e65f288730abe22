import type { ReactNode } from "react";
import { StyleSheet, View } from "react-native";

import { Spacing } from "./theme";
import { useTheme } from "./useTheme";

interface PageCardProps {
  children: ReactNode;
  /** Its rows reach from edge to edge and bring their own spacing. */
  hasRows?: boolean;
}

/** A part of a page that is set apart from the rest, such as what the reader does with a book. */
export function PageCard({ children, hasRows = false }: PageCardProps) {
  const { border } = useTheme();
  return (
    <View style={[styles.card, { borderColor: border }, !hasRows && styles.padded]}>
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  card: { borderWidth: 1, borderRadius: Spacing.three, overflow: "hidden" },
  padded: { padding: Spacing.three, gap: Spacing.three },
});
