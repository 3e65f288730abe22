import type { ReactNode } from "react";
import { StyleSheet, View } from "react-native";

import { Spacing } from "./theme";
import { ThemedText } from "./ThemedText";

/** The title row of a tab's start page, with room for its actions. */
export function TabHeader({ title, children }: { title: string; children?: ReactNode }) {
  return (
    <View style={styles.header}>
      <ThemedText type="subtitle" role="heading" numberOfLines={1} style={styles.title}>
        {title}
      </ThemedText>
      {children && <View style={styles.actions}>{children}</View>}
    </View>
  );
}

const styles = StyleSheet.create({
  header: {
    minHeight: 44,
    flexDirection: "row",
    flexWrap: "wrap",
    alignItems: "center",
    gap: Spacing.two,
  },
  title: { flexGrow: 1, flexShrink: 0, maxWidth: "100%", fontSize: 28, lineHeight: 36 },
  actions: { flexDirection: "row", gap: Spacing.two, marginLeft: "auto" },
});
