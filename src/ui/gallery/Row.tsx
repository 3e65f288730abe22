import type { ReactNode } from "react";
import { StyleSheet, View } from "react-native";

import { Spacing } from "../theme";

/** Examples side by side, as many as fit. */
export function Row({ children }: { children: ReactNode }) {
  return <View style={styles.row}>{children}</View>;
}

const styles = StyleSheet.create({
  row: { flexDirection: "row", flexWrap: "wrap", alignItems: "center", gap: Spacing.two },
});
