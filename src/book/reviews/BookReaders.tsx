import Heart from "lucide-react-native/icons/heart";
import Reply from "lucide-react-native/icons/reply";
import { useState } from "react";
import { Pressable, StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { BookSectionTitle } from "@/library/BookSectionTitle";
import { openPage } from "@/navigation/navigation";
import { ReviewReportMenu } from "@/people/ReviewReportMenu";
import { Button, type IconComponent } from "@/ui/Button";
import { useCounted } from "@/ui/formatLocale";
import { useLoad } from "@/ui/hooks";
import { LoadingOrError } from "@/ui/LoadingOrError";
import { PoliteNote } from "@/ui/PoliteNote";
import { StarRatingDisplay, useFormatStars } from "@/ui/StarRating";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { useTheme } from "@/ui/useTheme";

import { useBookPage } from "../bookPage";
import { type BookReview, changeReview, getBookReviewPage, getShownAverage } from "./bookReviews";
import { ReviewCard } from "./ReviewCard";

const SHOWN_REVIEWS = 2;

/** What the other readers think of the book. */
export function BookReaders() {
  const { t } = useTranslation();
  const { workId, data } = useBookPage();
  const { rating, review: myReview } = data;
  const [reported, setReported] = useState<BookReview | null>(null);
  const [isReportSent, setIsReportSent] = useState(false);
  const {
    data: reviews,
    error,
    reload,
    update,
  } = useLoad(() => getBookReviewPage(workId, "all", 0), [workId], {
    refresh: JSON.stringify([myReview?.stars, myReview?.body]),
    fallback: t("book.readers.loadFailed"),
  });

  if (!reviews) {
    if (!error) return null;
    return (
      <>
        <BookSectionTitle>{t("book.reviews.title")}</BookSectionTitle>
        <LoadingOrError error={error} onRetry={() => void reload()} />
      </>
    );
  }

  const average = rating ? getShownAverage(rating) : null;
  const mine = reviews.find((review) => review.isMine);
  const others = reviews.filter((review) => !review.isMine);
  const hasActivity = mine !== undefined && mine.likeCount + mine.replyCount > 0;
  if (average === null && others.length === 0 && !hasActivity) return null;

  const openReviews = (review?: BookReview) =>
    openPage({ pathname: "/book/[workId]/reviews", params: { workId, review: review?.id } });
  return (
    <View style={styles.section}>
      <BookSectionTitle>{t("book.reviews.title")}</BookSectionTitle>
      {rating && average !== null && <AverageRating average={average} ratings={rating.ratings} />}
      {mine && hasActivity && <MyReviewActivity review={mine} onPress={() => openReviews(mine)} />}
      {others.slice(0, SHOWN_REVIEWS).map((review) => (
        <ReviewCard
          key={review.id}
          review={review}
          onChange={(change) => update((last) => changeReview(last, review.id, change))}
          onRepliesPress={() => openReviews(review)}
          onOptions={() => setReported(review)}
        />
      ))}
      {others.length > 0 && (
        <Button
          label={t("book.reviews.seeAll")}
          variant="secondary"
          size="small"
          onPress={() => openReviews()}
        />
      )}
      {error && <LoadingOrError error={error} onRetry={() => void reload()} />}
      <PoliteNote>{isReportSent ? t("safety.report.sent") : null}</PoliteNote>
      {reported && (
        <ReviewReportMenu
          writer={reported.author}
          workId={workId}
          onClose={() => setReported(null)}
          onSent={() => {
            setReported(null);
            setIsReportSent(true);
          }}
        />
      )}
    </View>
  );
}

function AverageRating({ average, ratings }: { average: number; ratings: number }) {
  const { t } = useTranslation();
  const counted = useCounted();
  const formatStars = useFormatStars();
  return (
    <View style={styles.average}>
      <ThemedText aria-hidden style={styles.averageNumber}>
        {formatStars(average)}
      </ThemedText>
      <View>
        <StarRatingDisplay stars={average} size={18} />
        <ThemedText type="small" themeColor="textSecondary">
          {t("book.rating.ratingCount", counted(ratings))}
        </ThemedText>
      </View>
    </View>
  );
}

/** What has come back on the reader's own review. */
function MyReviewActivity({ review, onPress }: { review: BookReview; onPress: () => void }) {
  const { t } = useTranslation();
  const { backgroundElement } = useTheme();
  const { likeCount, replyCount } = review;
  return (
    <Pressable
      role="link"
      onPress={onPress}
      style={({ pressed }) => [
        styles.activity,
        { backgroundColor: backgroundElement },
        pressed && styles.pressed,
      ]}
    >
      {likeCount > 0 && (
        <ActivityLine icon={Heart} text={t("book.reviews.yourReviewLikes", { count: likeCount })} />
      )}
      {replyCount > 0 && (
        <ActivityLine
          icon={Reply}
          text={t("book.reviews.yourReviewReplies", { count: replyCount })}
        />
      )}
    </Pressable>
  );
}

function ActivityLine({ icon: Icon, text }: { icon: IconComponent; text: string }) {
  const { accent } = useTheme();
  return (
    <View style={styles.activityLine}>
      <Icon size={18} color={accent} />
      <ThemedText type="small" style={styles.activityText}>
        {text}
      </ThemedText>
    </View>
  );
}

const styles = StyleSheet.create({
  section: { gap: Spacing.three },
  average: { flexDirection: "row", alignItems: "center", gap: Spacing.three },
  averageNumber: { fontSize: 40, lineHeight: 48 },
  activity: { gap: Spacing.two, padding: Spacing.three, borderRadius: Spacing.two },
  activityLine: { flexDirection: "row", alignItems: "center", gap: Spacing.two },
  activityText: { flex: 1 },
  pressed: { opacity: 0.7 },
});
