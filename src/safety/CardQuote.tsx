import type { ReactNode } from "react";
import { StyleSheet, View } from "react-native";

import { Spacing } from "@/ui/theme";
import { useTheme } from "@/ui/useTheme";

/** What a case on the admin pages is about, set off like a quotation. */
export function CardQuote({ children }: { children: ReactNode }) {
  const { border } = useTheme();
  return <View style={[styles.quote, { borderLeftColor: border }]}>{children}</View>;
}

const styles = StyleSheet.create({
  quote: { borderLeftWidth: 2, paddingLeft: Spacing.three, gap: Spacing.one },
});
