import type { ReactNode } from "react";
import { StyleSheet, View } from "react-native";

import type { IconComponent } from "./Button";
import { Spacing } from "./theme";
import { ThemedText } from "./ThemedText";
import { useTheme } from "./useTheme";

interface PromptCardProps {
  icon: IconComponent;
  title: string;
  children: ReactNode;
}

/** Asks the reader something once, above what the page is for. */
export function PromptCard({ icon: Icon, title, children }: PromptCardProps) {
  const { accent, accentSurface } = useTheme();
  return (
    <View aria-live="polite" style={[styles.card, { backgroundColor: accentSurface }]}>
      <View aria-hidden>
        <Icon size={20} color={accent} />
      </View>
      <View style={styles.content}>
        <ThemedText type="smallBold">{title}</ThemedText>
        {children}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  card: {
    flexDirection: "row",
    gap: Spacing.three,
    padding: Spacing.three,
    borderRadius: Spacing.two,
  },
  content: { flex: 1, gap: Spacing.two },
});
