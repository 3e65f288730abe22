import type { ReactNode } from "react";
import { StyleSheet, View } from "react-native";

import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";

interface ClubSectionTitleProps {
  title: string;
  /** At the end of the line, such as a small button. */
  children?: ReactNode;
}

export function ClubSectionTitle({ title, children }: ClubSectionTitleProps) {
  return (
    <View style={styles.line}>
      <ThemedText type="subtitle" role="heading" aria-level={2} style={styles.title}>
        {title}
      </ThemedText>
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  line: {
    minHeight: 44,
    flexDirection: "row",
    flexWrap: "wrap",
    alignItems: "center",
    gap: Spacing.two,
  },
  title: { flexGrow: 1, flexShrink: 1, fontSize: 21, lineHeight: 28 },
});
