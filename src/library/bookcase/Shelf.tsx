/*
 * Stacks the children it is given on a thin plank, which follows them in the column and is hidden
 * from screen readers.
 */
import type { ReactNode } from "react";
import { StyleSheet, View } from "react-native";

import { Spacing } from "@/ui/theme";
import { useTheme } from "@/ui/useTheme";

/** The board that a row of books stands on. */
export function Shelf({ children }: { children: ReactNode }) {
  const { backgroundElement, backgroundSelected } = useTheme();
  return (
    <View style={[styles.shelf, { backgroundColor: backgroundElement }]}>
      {children}
      <View aria-hidden style={[styles.plank, { backgroundColor: backgroundSelected }]} />
    </View>
  );
}

/**
 * The hidden overflow cuts the square ends of the plank to the shelf's rounded corners.
 */
const styles = StyleSheet.create({
  shelf: { paddingTop: Spacing.three, borderRadius: Spacing.two, overflow: "hidden" },
  plank: { height: 8 },
});
