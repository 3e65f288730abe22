import type { ReactNode } from "react";
import { StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { useCounted } from "@/ui/formatLocale";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { ThemedView } from "@/ui/ThemedView";
import { useTheme } from "@/ui/useTheme";

import type { LifetimeStats, ReadingStats } from "../records";
import { getAveragePages, hasReliablePageTotal } from "../yearBooks";

interface Figure {
  label: string;
  value: string;
}

/** How many books a reader finished, above the figures that go with it. */
export function TotalsCard({ children, figures }: { children: ReactNode; figures: Figure[] }) {
  const { border } = useTheme();
  return (
    <ThemedView type="accentSurface" style={styles.card}>
      <View style={styles.top}>{children}</View>
      {figures.length > 0 && (
        <View style={[styles.figures, { borderTopColor: border }]}>
          {figures.map(({ label, value }) => (
            <View
              key={label}
              accessible
              role="group"
              aria-label={`${label}: ${value}`}
              style={styles.figure}
            >
              <ThemedText style={styles.value}>{value}</ThemedText>
              <ThemedText type="small" themeColor="textSecondary">
                {label}
              </ThemedText>
            </View>
          ))}
        </View>
      )}
    </ThemedView>
  );
}

/** Pages in all and per book, unless too many books have no page count to tell. */
export function usePageFigures(totals: ReadingStats | LifetimeStats): Figure[] {
  const { t } = useTranslation();
  const counted = useCounted();
  const figures: Figure[] = [];
  const add = (label: string, count: number) =>
    figures.push({ label, value: counted(count).formatted });

  const average = getAveragePages(totals);
  if (hasReliablePageTotal(totals) && totals.pagesRead > 0) {
    add(t("stats.tiles.pages"), totals.pagesRead);
  }
  if (average !== null) add(t("stats.tiles.pagesPerBook"), average);
  return figures;
}

export function PagesNote({ count }: { count: number }) {
  const { t } = useTranslation();
  if (count === 0) return null;
  return (
    <ThemedText type="small" themeColor="textSecondary">
      {t("stats.pagesNote", { count })}
    </ThemedText>
  );
}

const styles = StyleSheet.create({
  // As high as the chart that may stand beside it.
  card: { flexGrow: 1, padding: Spacing.three, gap: Spacing.three, borderRadius: Spacing.three },
  top: { flexGrow: 1, flexDirection: "row", alignItems: "center", gap: Spacing.three },
  figures: {
    flexDirection: "row",
    gap: Spacing.three,
    paddingTop: Spacing.three,
    borderTopWidth: 1,
  },
  figure: { flex: 1 },
  value: { fontSize: 18, lineHeight: 24, fontWeight: 600 },
});
