import ChevronDown from "lucide-react-native/icons/chevron-down";
import ChevronRight from "lucide-react-native/icons/chevron-right";
import type { ReactNode } from "react";
import { Pressable, StyleSheet, View } from "react-native";

import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { useTheme } from "@/ui/useTheme";

interface ShelfRowProps {
  title: string;
  summary: string;
  isOpen: boolean;
  onToggle: () => void;
  /** Shown while the row is open. */
  children: ReactNode;
}

export function ShelfRow({ title, summary, isOpen, onToggle, children }: ShelfRowProps) {
  const { border, textSecondary } = useTheme();
  const Chevron = isOpen ? ChevronDown : ChevronRight;
  return (
    <View style={[styles.row, { borderBottomColor: border }]}>
      <Pressable
        role="button"
        aria-label={`${title}: ${summary}`}
        aria-expanded={isOpen}
        onPress={onToggle}
        style={({ pressed }) => [styles.header, pressed && styles.pressed]}
      >
        <View style={styles.text}>
          <ThemedText type="smallBold">{title}</ThemedText>
          <ThemedText type="small" themeColor="textSecondary">
            {summary}
          </ThemedText>
        </View>
        <View aria-hidden>
          <Chevron size={20} color={textSecondary} />
        </View>
      </Pressable>
      {isOpen && <View style={styles.body}>{children}</View>}
    </View>
  );
}

const styles = StyleSheet.create({
  // The card's own edge lies under the last row's line.
  row: { borderBottomWidth: 1, marginBottom: -1 },
  header: {
    minHeight: 52,
    flexDirection: "row",
    alignItems: "center",
    gap: Spacing.two,
    paddingVertical: Spacing.two,
    paddingHorizontal: Spacing.three,
  },
  pressed: { opacity: 0.6 },
  text: { flex: 1 },
  body: { gap: Spacing.two, paddingHorizontal: Spacing.three, paddingBottom: Spacing.three },
});
