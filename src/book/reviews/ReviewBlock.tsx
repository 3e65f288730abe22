import { StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { BookSubheading } from "@/library/BookSectionTitle";
import { useKeptInView } from "@/ui/PageScroll";
import { StarRatingInput } from "@/ui/StarRating";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";

import { useBookPage } from "../bookPage";
import { FinishedCard } from "./FinishedCard";
import { ReviewSummary } from "./ReviewSummary";

/** The reader's own review: being written, written, or on offer. */
export function ReviewBlock() {
  const { review } = useBookPage();
  const view = useKeptInView();
  if (!review.isShown) return null;
  return (
    <View {...view} style={styles.block}>
      {review.mode ? <FinishedCard mode={review.mode} /> : <WrittenReview />}
    </View>
  );
}

function WrittenReview() {
  const { t } = useTranslation();
  const { data, review } = useBookPage();
  return (
    <>
      <BookSubheading>{t("book.review.title")}</BookSubheading>
      {data.review ? (
        <ReviewSummary review={data.review} onEdit={() => review.edit()} />
      ) : (
        <>
          <ThemedText themeColor="textSecondary">{t("book.rating.rateIt")}</ThemedText>
          <StarRatingInput value={null} onChange={review.edit} testIDPrefix="book-rate" />
        </>
      )}
    </>
  );
}

const styles = StyleSheet.create({ block: { gap: Spacing.two } });
