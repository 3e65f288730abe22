import { Pressable, StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { openBookPage, showTabStart } from "@/navigation/navigation";
import { useFormatLocale } from "@/ui/formatLocale";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { useTheme } from "@/ui/useTheme";

import { type ChartEntry, toSearchQuery } from "./charts";

/** One place of a chart. It leads to the book, or to a search for one that the catalog lacks. */
export function ChartRow({ entry }: { entry: ChartEntry }) {
  const { t } = useTranslation();
  const { border } = useTheme();
  const locale = useFormatLocale();
  const { rank, title, author, workId, maxSalesJumpPct } = entry;

  function open() {
    if (workId) return openBookPage(workId);
    const params = { search: "books", q: toSearchQuery(entry) };
    showTabStart("(discover)", { pathname: "/discover", params });
  }

  return (
    <Pressable
      role="link"
      aria-label={t("charts.rowLabel", { rank, title })}
      onPress={open}
      style={({ pressed }) => [
        styles.row,
        { borderBottomColor: border },
        pressed && styles.pressed,
      ]}
    >
      <ThemedText type="subtitle" style={styles.rank}>
        {rank}
      </ThemedText>
      <View style={styles.text}>
        <ThemedText type="smallBold">{title}</ThemedText>
        {author && (
          <ThemedText type="small" themeColor="textSecondary">
            {author}
          </ThemedText>
        )}
        <View style={styles.facts}>
          <Movement entry={entry} />
          <ThemedText type="small" themeColor="textSecondary">
            {t("charts.nightsOnChart", { count: entry.nightsOnChart })}
          </ThemedText>
          {maxSalesJumpPct !== null && (
            <ThemedText type="small" themeColor="textSecondary">
              {t("charts.salesJump", {
                percent: maxSalesJumpPct.toLocaleString(locale, { maximumFractionDigits: 0 }),
              })}
            </ThemedText>
          )}
        </View>
      </View>
    </Pressable>
  );
}

function Movement({ entry: { isNew, movement } }: { entry: ChartEntry }) {
  const { t } = useTranslation();
  const isGood = isNew || (movement ?? 0) > 0;
  const describe = () => {
    if (isNew) return t("charts.movement.new");
    if (movement === null) return null;
    if (movement === 0) return t("charts.movement.same");
    return t(movement > 0 ? "charts.movement.up" : "charts.movement.down", {
      count: Math.abs(movement),
    });
  };
  const text = describe();
  return (
    text && (
      <ThemedText type="small" themeColor={isGood ? "accent" : "textSecondary"}>
        {text}
      </ThemedText>
    )
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: "row",
    gap: Spacing.three,
    paddingVertical: Spacing.three,
    borderBottomWidth: 1,
  },
  rank: {
    minWidth: 40,
    fontSize: 24,
    lineHeight: 28,
    textAlign: "right",
    fontVariant: ["tabular-nums"],
  },
  text: { flex: 1, gap: Spacing.half },
  facts: { flexDirection: "row", flexWrap: "wrap", columnGap: Spacing.three },
  pressed: { opacity: 0.6 },
});
