import type { ReactNode } from "react";
import { StyleSheet } from "react-native";

import { Spacing } from "./theme";
import { ThemedText } from "./ThemedText";

/** Says that there is nothing here, or not yet. */
export function EmptyNote({ children }: { children: ReactNode }) {
  return (
    <ThemedText themeColor="textSecondary" style={styles.note}>
      {children}
    </ThemedText>
  );
}

const styles = StyleSheet.create({
  note: { textAlign: "center", paddingVertical: Spacing.five },
});
