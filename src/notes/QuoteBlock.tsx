import { StyleSheet, View } from "react-native";

import { Fonts, Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { useTheme } from "@/ui/useTheme";

/** A passage from a book, set apart from what readers say about it. */
export function QuoteBlock({ text }: { text: string }) {
  const { accentSurface } = useTheme();
  return (
    <View style={[styles.block, { backgroundColor: accentSurface }]}>
      <ThemedText aria-hidden themeColor="accent" style={styles.mark}>
        “
      </ThemedText>
      <ThemedText style={styles.text}>{text}</ThemedText>
    </View>
  );
}

const styles = StyleSheet.create({
  block: {
    paddingHorizontal: Spacing.three,
    paddingTop: Spacing.two,
    paddingBottom: Spacing.three,
    borderRadius: Spacing.two,
  },
  // The glyph fills only the upper half of its line.
  mark: { fontFamily: Fonts.serif, fontSize: 44, lineHeight: 44, height: 28 },
  text: { fontFamily: Fonts.serif, fontStyle: "italic", fontSize: 18, lineHeight: 28 },
});
