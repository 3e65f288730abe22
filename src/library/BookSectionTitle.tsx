import type { ReactNode } from "react";
import { StyleSheet, View } from "react-native";

import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { useTheme } from "@/ui/useTheme";

interface BookSectionTitleProps {
  children: string;
  /** A line above it, where nothing else sets the section apart. */
  hasDivider?: boolean;
}

export function BookSectionTitle({ children, hasDivider = true }: BookSectionTitleProps) {
  const { border } = useTheme();
  const title = (
    <ThemedText type="subtitle" role="heading" aria-level={2} style={styles.title}>
      {children}
    </ThemedText>
  );
  if (!hasDivider) return title;
  return <View style={[styles.divider, { borderTopColor: border }]}>{title}</View>;
}

export function BookSubheading({ children }: { children: ReactNode }) {
  return (
    <ThemedText role="heading" aria-level={3} style={styles.subheading}>
      {children}
    </ThemedText>
  );
}

const styles = StyleSheet.create({
  title: { fontSize: 21, lineHeight: 28 },
  divider: { borderTopWidth: 1, marginTop: Spacing.two, paddingTop: Spacing.four },
  subheading: { fontSize: 16, lineHeight: 22, fontWeight: 600, marginTop: Spacing.one },
});
