import type { ReactNode } from "react";
import { StyleSheet, View } from "react-native";

import { Spacing } from "./theme";

/** Buttons beside each other, on a further line where they don't fit. */
export function ButtonRow({ children }: { children: ReactNode }) {
  return <View style={styles.row}>{children}</View>;
}

const styles = StyleSheet.create({
  row: { flexDirection: "row", flexWrap: "wrap", alignItems: "center", gap: Spacing.two },
});
