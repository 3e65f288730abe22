import ChevronDown from "lucide-react-native/icons/chevron-down";
import ChevronRight from "lucide-react-native/icons/chevron-right";
import { type ReactNode, useState } from "react";
import { Pressable, StyleSheet, View } from "react-native";

import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { useTheme } from "@/ui/useTheme";

import { type ShelfSection, useBookPage } from "./bookPage";

interface ShelfRowProps {
  section: ShelfSection;
  title: string;
  summary: string;
  /** Shown while the row is open. What is typed there stays when another row is opened. */
  children: ReactNode;
}

export function ShelfRow({ section, title, summary, children }: ShelfRowProps) {
  const { border, textSecondary } = useTheme();
  const { openSection, setOpenSection } = useBookPage();
  const isOpen = openSection === section;
  const [wasOpened, setWasOpened] = useState(isOpen);
  if (isOpen && !wasOpened) setWasOpened(true);
  const Chevron = isOpen ? ChevronDown : ChevronRight;
  return (
    <View style={[styles.row, { borderBottomColor: border }]}>
      <Pressable
        role="button"
        aria-label={`${title}: ${summary}`}
        aria-expanded={isOpen}
        onPress={() => setOpenSection(isOpen ? null : section)}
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
      {wasOpened && <View style={isOpen ? styles.body : styles.closed}>{children}</View>}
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
  closed: { display: "none" },
  body: { gap: Spacing.two, paddingHorizontal: Spacing.three, paddingBottom: Spacing.three },
});
