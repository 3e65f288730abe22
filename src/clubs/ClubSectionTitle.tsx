import type { ReactNode } from "react";
import { StyleSheet, View } from "react-native";

import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";

interface ClubSectionTitleProps {
  title: string;
  /** For a part of a sheet, which has a title of its own. */
  isInSheet?: boolean;
  /** At the end of the line, such as a small button. */
  children?: ReactNode;
}

export function ClubSectionTitle({ title, isInSheet = false, children }: ClubSectionTitleProps) {
  return (
    <View style={styles.line}>
      <ThemedText
        type={isInSheet ? "default" : "subtitle"}
        role="heading"
        aria-level={isInSheet ? 3 : 2}
        style={[styles.title, isInSheet ? styles.small : styles.large]}
      >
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
  title: { flexGrow: 1, flexShrink: 1 },
  large: { fontSize: 21, lineHeight: 28 },
  small: { fontWeight: 700 },
});
