import { StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { useCounted } from "@/ui/formatLocale";
import { StarRatingDisplay, useFormatStars } from "@/ui/StarRating";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";

import type { YearBook } from "../records";
import { getRatingSummary } from "../yearBooks";
import { columns } from "./columns";
import { RankedList } from "./RankedList";

/** How the reader rated what they finished. */
export function RatingsSection({ books }: { books: readonly YearBook[] }) {
  const { t } = useTranslation();
  const counted = useCounted();
  const formatStars = useFormatStars();
  const { average, reviews, byStar } = getRatingSummary(books);
  if (average === null) return null;

  const rows = byStar.map(({ stars, books: count }) => ({
    label:
      stars === 5
        ? t("stats.ratings.fiveStars")
        : t("stats.ratings.starRange", { low: formatStars(stars), high: formatStars(stars + 0.5) }),
    books: count,
  }));
  return (
    <View style={[columns.half, styles.section]}>
      <ThemedText type="smallBold" role="heading">
        {t("stats.ratings.title")}
      </ThemedText>
      <View style={styles.average}>
        <ThemedText style={styles.number}>{formatStars(average)}</ThemedText>
        <View style={styles.stars}>
          <StarRatingDisplay stars={average} />
          <ThemedText type="small" themeColor="textSecondary">
            {t("stats.ratings.average", counted(reviews))}
          </ThemedText>
        </View>
      </View>
      <RankedList rows={rows} />
    </View>
  );
}

const styles = StyleSheet.create({
  section: { gap: Spacing.two },
  average: { flexDirection: "row", alignItems: "center", gap: Spacing.three },
  number: { fontSize: 28, lineHeight: 36, fontWeight: 700 },
  stars: { flex: 1, gap: Spacing.half },
});
