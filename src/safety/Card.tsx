import type { ReactNode } from "react";
import { StyleSheet, View } from "react-native";

import { Spacing } from "@/ui/theme";
import { useTheme } from "@/ui/useTheme";

/** One case on the admin pages. */
export function Card({ children }: { children: ReactNode }) {
  const { border } = useTheme();
  return <View style={[styles.card, { borderColor: border }]}>{children}</View>;
}

/** What a case is about, set off like a quotation. */
export function CardQuote({ children }: { children: ReactNode }) {
  const { border } = useTheme();
  return <View style={[styles.quote, { borderLeftColor: border }]}>{children}</View>;
}

const styles = StyleSheet.create({
  card: { borderWidth: 1, borderRadius: Spacing.two, padding: Spacing.three, gap: Spacing.two },
  quote: { borderLeftWidth: 2, paddingLeft: Spacing.three, gap: Spacing.one },
});
