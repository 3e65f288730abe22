import type { ReactNode } from "react";
import { StyleSheet, View } from "react-native";

import { Spacing } from "@/ui/theme";
import { useTheme } from "@/ui/useTheme";

interface PageCardProps {
  children: ReactNode;
  /** Its rows reach from edge to edge and bring their own spacing. */
  hasRows?: boolean;
}

/** Sets apart what the reader does with the book from what there is to know about it. */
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
