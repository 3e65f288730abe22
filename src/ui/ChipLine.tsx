import type { ReactNode } from "react";
import { ScrollView, StyleSheet } from "react-native";

import { useColumnWidth } from "./layout";
import { Spacing } from "./theme";

/** From this width on the chips stand in rows: a mouse can't pull them sideways. */
const ROOM_FOR_ROWS = 600;

/** Many chips in a single line on a phone, from edge to edge, so that it's plain that there are more. */
export function ChipLine({ children }: { children: ReactNode }) {
  if (useColumnWidth() >= ROOM_FOR_ROWS) return children;
  return (
    <ScrollView
      horizontal
      keyboardShouldPersistTaps="handled"
      showsHorizontalScrollIndicator={false}
      style={styles.line}
      contentContainerStyle={styles.chips}
    >
      {children}
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  line: { flexGrow: 0, marginHorizontal: -Spacing.three },
  chips: { paddingHorizontal: Spacing.three, paddingVertical: Spacing.one },
});
