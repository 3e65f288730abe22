import Ellipsis from "lucide-react-native/icons/ellipsis";
import Heart from "lucide-react-native/icons/heart";
import Reply from "lucide-react-native/icons/reply";
import { type ReactNode, useState } from "react";
import { StyleSheet, View } from "react-native";

import { nameOrUsername } from "@/account/person";
import { useTranslation } from "@/backend/i18n";
import { WriterLine } from "@/people/WriterLine";
import { Button } from "@/ui/Button";
import { Chip } from "@/ui/Chip";
import { formatDate } from "@/ui/days";
import { ErrorText } from "@/ui/ErrorText";
import { useFormatLocale } from "@/ui/formatLocale";
import { useQuickChoice } from "@/ui/hooks";
import { IconButton } from "@/ui/IconButton";
import { PoliteNote } from "@/ui/PoliteNote";
import { StarRatingDisplay } from "@/ui/StarRating";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { useTheme } from "@/ui/useTheme";

import {
  type BookReview,
  likeReview,
  type ReviewChange,
  unlikeReview,
  withLike,
} from "./bookReviews";

interface ReviewCardProps {
  review: BookReview;
  /** A like of the reader's own was saved, or taken back. */
  onChange: (change: ReviewChange) => void;
  onRepliesPress: () => void;
  onOptions: () => void;
  isRepliesOpen?: boolean;
  /** The reader has just reported it. */
  isReported?: boolean;
  /** The replies, while they are open. */
  children?: ReactNode;
}

export function ReviewCard(props: ReviewCardProps) {
  const { isRepliesOpen = false, onChange } = props;
  const { t } = useTranslation();
  const { border } = useTheme();
  const like = useQuickChoice(props.review.hasLiked, async (isLiked) => {
    await (isLiked ? likeReview : unlikeReview)(props.review.id);
    onChange((last) => withLike(last, isLiked));
  });
  const review = withLike(props.review, like.value);
  const spokenName = useSpokenName(review);

  const closedLabel =
    review.replyCount > 0
      ? t("book.reviews.replyCount", { count: review.replyCount })
      : t("book.reviews.reply");
  const repliesLabel = isRepliesOpen ? t("book.reviews.hideReplies") : closedLabel;
  return (
    <View style={[styles.card, { borderTopColor: border }]}>
      <ReviewHeader review={review} onOptions={props.onOptions} />
      {review.stars !== null && <StarRatingDisplay stars={review.stars} />}
      <ReviewBody review={review} />
      <View style={styles.actions}>
        <LikeControl review={review} onToggleLike={() => like.choose(!like.value)} />
        <Button
          label={repliesLabel}
          accessibilityLabel={`${repliesLabel}: ${spokenName}`}
          icon={Reply}
          variant="ghost"
          size="small"
          onPress={props.onRepliesPress}
        />
      </View>
      <ErrorText message={like.error} />
      <PoliteNote>{props.isReported ? t("safety.report.sent") : null}</PoliteNote>
      {isRepliesOpen && props.children}
    </View>
  );
}

/** Tells the same button of several reviews apart for those who don't see where it stands. */
function useSpokenName({ isMine, author }: BookReview): string {
  const { t } = useTranslation();
  if (isMine) return t("book.reviews.yours");
  return t("safety.report.reviewOptions", { name: nameOrUsername(author) });
}

function ReviewHeader({ review, onOptions }: { review: BookReview; onOptions: () => void }) {
  const { t } = useTranslation();
  const locale = useFormatLocale();
  const name = nameOrUsername(review.author);
  const date = formatDate(review.updatedAt, locale);

  return (
    <View style={styles.header}>
      <WriterLine
        person={review.author}
        name={name}
        title={review.isMine ? t("book.reviews.yours") : name}
        date={review.isFriend ? t("book.readers.friendOn", { date }) : date}
        avatarSize={32}
      />
      {!review.isMine && (
        <IconButton
          icon={Ellipsis}
          label={t("safety.report.reviewOptions", { name })}
          onPress={onOptions}
          isPlain
        />
      )}
    </View>
  );
}

function ReviewBody({ review }: { review: BookReview }) {
  const { t } = useTranslation();
  const spokenName = useSpokenName(review);
  const [areSpoilersShown, setAreSpoilersShown] = useState(false);
  if (!review.body) return null;
  if (!review.hasSpoilers || review.isMine || areSpoilersShown) {
    return <ThemedText selectable>{review.body}</ThemedText>;
  }
  return (
    <View style={styles.spoilers}>
      <ThemedText type="small" themeColor="textSecondary">
        {t("book.readers.spoilers")}
      </ThemedText>
      <Button
        label={t("book.readers.showSpoilers")}
        accessibilityLabel={`${t("book.readers.showSpoilers")}: ${spokenName}`}
        variant="ghost"
        size="small"
        onPress={() => setAreSpoilersShown(true)}
      />
    </View>
  );
}

function LikeControl(props: { review: BookReview; onToggleLike: () => void }) {
  const { review, onToggleLike } = props;
  const { t } = useTranslation();
  const { textSecondary } = useTheme();
  const spokenName = useSpokenName(review);
  const { likeCount } = review;
  const count = likeCount > 0 ? t("book.reviews.likeCount", { count: likeCount }) : null;

  if (!review.isMine) {
    const label = count ?? t("book.reviews.like");
    return (
      <Chip
        label={label}
        accessibilityLabel={`${label}: ${spokenName}`}
        icon={Heart}
        isSelected={review.hasLiked}
        onPress={onToggleLike}
      />
    );
  }
  return (
    count && (
      <View style={styles.likes}>
        <Heart size={16} color={textSecondary} />
        <ThemedText type="small" themeColor="textSecondary">
          {count}
        </ThemedText>
      </View>
    )
  );
}

const styles = StyleSheet.create({
  card: {
    gap: Spacing.two,
    paddingTop: Spacing.three,
    borderTopWidth: StyleSheet.hairlineWidth,
  },
  header: { flexDirection: "row", alignItems: "center", gap: Spacing.two },
  spoilers: { flexDirection: "row", flexWrap: "wrap", alignItems: "center", gap: Spacing.one },
  actions: { flexDirection: "row", flexWrap: "wrap", alignItems: "center", gap: Spacing.two },
  likes: { flexDirection: "row", alignItems: "center", gap: Spacing.one },
});
