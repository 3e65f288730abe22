import { StyleSheet, View } from "react-native";

import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { ThemedView } from "@/ui/ThemedView";

import { columns } from "./columns";

export interface StatTile {
  /** Unique among the tiles. */
  label: string;
  value: string;
  detail?: string;
}

/** Figures beside each other, as many to a line as fit. */
export function StatTiles({ tiles }: { tiles: readonly StatTile[] }) {
  return (
    <View style={[columns.half, styles.tiles]}>
      {tiles.map(({ label, value, detail }) => (
        <ThemedView
          key={label}
          type="backgroundElement"
          accessible
          role="group"
          aria-label={`${label}: ${value}${detail ? `. ${detail}` : ""}`}
          style={styles.tile}
        >
          <ThemedText type="small" themeColor="textSecondary">
            {label}
          </ThemedText>
          <ThemedText style={styles.value}>{value}</ThemedText>
          {Boolean(detail) && (
            <ThemedText type="small" themeColor="textSecondary">
              {detail}
            </ThemedText>
          )}
        </ThemedView>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  tiles: { flexDirection: "row", flexWrap: "wrap", alignContent: "stretch", gap: Spacing.two },
  tile: { flexGrow: 1, flexBasis: 140, padding: Spacing.three, borderRadius: Spacing.three },
  value: { fontSize: 22, lineHeight: 30, fontWeight: 600 },
});
