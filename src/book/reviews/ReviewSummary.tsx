import { StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import type { MyReview } from "@/library/reviews";
import { Button } from "@/ui/Button";
import { StarRatingDisplay } from "@/ui/StarRating";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";

export function ReviewSummary({ review, onEdit }: { review: MyReview; onEdit: () => void }) {
  const { t } = useTranslation();
  return (
    <View style={styles.summary}>
      <View style={styles.top}>
        {review.stars !== null && <StarRatingDisplay stars={review.stars} size={20} hasNumber />}
        <View style={styles.space} />
        <Button label={t("book.review.edit")} variant="ghost" size="small" onPress={onEdit} />
      </View>
      {review.body && <ThemedText themeColor="textSecondary">{review.body}</ThemedText>}
      {review.body && review.hasSpoilers && (
        <ThemedText type="small" themeColor="textSecondary">
          {t("book.review.markedSpoilers")}
        </ThemedText>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  summary: { gap: Spacing.one },
  // The button's label, not its empty edge, ends with the card's content.
  top: { flexDirection: "row", alignItems: "center", marginRight: -Spacing.three },
  space: { flex: 1 },
});
