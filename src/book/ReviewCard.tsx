import Ellipsis from "lucide-react-native/icons/ellipsis";
import Heart from "lucide-react-native/icons/heart";
import Reply from "lucide-react-native/icons/reply";
import { type ReactNode, useState } from "react";
import { useTranslation } from "react-i18next";
import { Pressable, StyleSheet, View } from "react-native";

import { nameOrUsername } from "@/people/person";
import { openPage } from "@/shell/navigation";
import { Avatar } from "@/ui/Avatar";
import { Button } from "@/ui/Button";
import { Chip } from "@/ui/Chip";
import { formatDate } from "@/ui/days";
import { useFormatLocale } from "@/ui/formatLocale";
import { IconButton } from "@/ui/IconButton";
import { StarRatingDisplay } from "@/ui/StarRating";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { useTheme } from "@/ui/useTheme";

import type { BookReview } from "./bookReviews";

interface ReviewCardProps {
  review: BookReview;
  onToggleLike: () => void;
  onRepliesPress: () => void;
  onOptions: () => void;
  isRepliesOpen?: boolean;
  /** The replies, while they are open. */
  children?: ReactNode;
}

export function ReviewCard(props: ReviewCardProps) {
  const { review, isRepliesOpen = false } = props;
  const { t } = useTranslation();
  const { border } = useTheme();

  const replyLabel =
    review.replyCount > 0
      ? t("book.reviews.replyCount", { count: review.replyCount })
      : t("book.reviews.reply");
  return (
    <View style={[styles.card, { borderTopColor: border }]}>
      <ReviewHeader review={review} onOptions={props.onOptions} />
      {review.stars !== null && <StarRatingDisplay stars={review.stars} />}
      <ReviewBody review={review} />
      <View style={styles.actions}>
        <LikeControl review={review} onToggleLike={props.onToggleLike} />
        <Button
          label={isRepliesOpen ? t("book.reviews.hideReplies") : replyLabel}
          icon={Reply}
          variant="ghost"
          size="small"
          onPress={props.onRepliesPress}
        />
      </View>
      {isRepliesOpen && props.children}
    </View>
  );
}

function ReviewHeader({ review, onOptions }: { review: BookReview; onOptions: () => void }) {
  const { t } = useTranslation();
  const locale = useFormatLocale();
  const { author } = review;
  const name = nameOrUsername(author);
  const date = formatDate(review.updatedAt, locale);

  return (
    <View style={styles.header}>
      <Pressable
        role="link"
        onPress={() =>
          openPage({ pathname: "/u/[username]", params: { username: author.username } })
        }
        style={({ pressed }) => [styles.author, pressed && styles.pressed]}
      >
        <View aria-hidden>
          <Avatar url={author.avatarUrl} name={name} size={32} />
        </View>
        <View style={styles.name}>
          <ThemedText type="smallBold" numberOfLines={1}>
            {review.isMine ? t("book.reviews.yours") : name}
          </ThemedText>
          <ThemedText type="small" themeColor="textSecondary" numberOfLines={1}>
            {review.isFriend ? t("book.readers.friendOn", { date }) : date}
          </ThemedText>
        </View>
      </Pressable>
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
        variant="ghost"
        size="small"
        onPress={() => setAreSpoilersShown(true)}
      />
    </View>
  );
}

function LikeControl({ review, onToggleLike }: Pick<ReviewCardProps, "review" | "onToggleLike">) {
  const { t } = useTranslation();
  const { textSecondary } = useTheme();
  const { likeCount } = review;
  const count = likeCount > 0 ? t("book.reviews.likeCount", { count: likeCount }) : null;

  if (!review.isMine) {
    return (
      <Chip
        label={count ?? t("book.reviews.like")}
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
  author: { flex: 1, flexDirection: "row", alignItems: "center", gap: Spacing.two },
  name: { flex: 1 },
  pressed: { opacity: 0.7 },
  spoilers: { flexDirection: "row", flexWrap: "wrap", alignItems: "center", gap: Spacing.one },
  actions: { flexDirection: "row", flexWrap: "wrap", alignItems: "center", gap: Spacing.two },
  likes: { flexDirection: "row", alignItems: "center", gap: Spacing.one },
});
