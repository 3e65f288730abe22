import type { ReactNode } from "react";
import { StyleSheet } from "react-native";

import { Spacing } from "@/ui/theme";
import { ThemedView } from "@/ui/ThemedView";

interface FilledCardProps {
  children: ReactNode;
  /** For what the reader has been waiting for. */
  isFestive?: boolean;
}

export function FilledCard({ children, isFestive = false }: FilledCardProps) {
  return (
    <ThemedView type={isFestive ? "accentSurface" : "backgroundElement"} style={styles.card}>
      {children}
    </ThemedView>
  );
}

const styles = StyleSheet.create({
  card: { borderRadius: Spacing.three, padding: Spacing.three, gap: Spacing.two },
});
