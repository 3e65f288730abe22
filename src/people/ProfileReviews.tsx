/*
 * Lists a person's reviews on their profile, a few at first and all on request. The parent hands
 * over the profile and the reviews; the component itself holds whether the list is expanded, which
 * review is being reported and whether a report went out. A row opens the book's page, and on
 * other people's reviews it also has an options button. That button stores the review as the
 * reported one, which brings up the report menu until it is closed or the report is sent.
 */
import { useFocusEffect } from "expo-router";
import Ellipsis from "lucide-react-native/icons/ellipsis";
import { useCallback, useState } from "react";
import { Pressable, StyleSheet, View } from "react-native";

import { nameOrUsername } from "@/account/person";
import { useTranslation } from "@/backend/i18n";
import { openBookPage } from "@/navigation/navigation";
import { BookCover } from "@/ui/BookCover";
import { Button } from "@/ui/Button";
import { IconButton } from "@/ui/IconButton";
import { PoliteNote } from "@/ui/PoliteNote";
import { StarRatingDisplay } from "@/ui/StarRating";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { useTheme } from "@/ui/useTheme";

import type { Profile, UserReview } from "./profiles";
import { ReviewReportMenu } from "./ReviewReportMenu";

/**
 * With 5 reviews, 3 are shown and the button to expand appears; with exactly 3 there is nothing
 * more to show and no button.
 */
const REVIEWS_SHOWN = 3;

interface ProfileReviewsProps {
  profile: Profile;
  reviews: readonly UserReview[];
}

/** Somebody's newest reviews. Nothing when they have written none, unless it is oneself. */
export function ProfileReviews({ profile, reviews }: ProfileReviewsProps) {
  const { t } = useTranslation();
  const { isMe, canSeeReviews } = profile;
  const name = nameOrUsername(profile);
  const [isShowingAll, setIsShowingAll] = useState(false);
  // Holds the review whose report menu is open; null means that no menu is shown. The menu is
  // given its workId.
  const [reported, setReported] = useState<UserReview | null>(null);
  // Stays true once set, so the thanks remain in place after the menu has gone.
  const [isReportSent, setIsReportSent] = useState(false);

  // The effect does nothing on focus and returns a cleanup, which runs when the page loses focus:
  // whoever comes back finds the short list. The callback has to be memoised. A new one on every
  // render would run the cleanup each time and fold the list up right after it was expanded.
  useFocusEffect(useCallback(() => () => setIsShowingAll(false), [setIsShowingAll]));

  // Hidden reviews must get past this line, because the section then says that they are hidden. An
  // empty list vanishes for visitors, while the owner gets a text about it.
  if (canSeeReviews && reviews.length === 0 && !isMe) return null;
  return (
    <View style={styles.section}>
      <ThemedText type="smallBold" role="heading">
        {t("profile.reviews")}
      </ThemedText>
      {!canSeeReviews && (
        <ThemedText themeColor="textSecondary">{t("profile.reviewsHidden", { name })}</ThemedText>
      )}
      {canSeeReviews && reviews.length === 0 && (
        <ThemedText themeColor="textSecondary">{t("profile.reviewsEmptyMine")}</ThemedText>
      )}
      {reviews.slice(0, isShowingAll ? undefined : REVIEWS_SHOWN).map((review) => (
        <ReviewRow
          key={review.workId}
          review={review}
          isMine={isMe}
          optionsLabel={`${t("safety.report.reviewOptions", { name })}: ${review.title}`}
          onOpenOptions={() => setReported(review)}
        />
      ))}
      <PoliteNote>{isReportSent ? t("safety.report.sent") : null}</PoliteNote>
      {reviews.length > REVIEWS_SHOWN && (
        <Button
          label={t(isShowingAll ? "profile.showLess" : "profile.showMore")}
          variant="secondary"
          size="small"
          onPress={() => setIsShowingAll(!isShowingAll)}
        />
      )}
      {reported && (
        <ReviewReportMenu
          writer={profile}
          workId={reported.workId}
          onClose={() => setReported(null)}
          onSent={() => {
            // Clears the reported review, which takes the menu away, and lets the note appear in
            // the section behind it.
            setReported(null);
            setIsReportSent(true);
          }}
        />
      )}
    </View>
  );
}

interface ReviewRowProps {
  review: UserReview;
  isMine: boolean;
  /**
   * Contains the book's title, so that a screen reader can tell the options buttons of several
   * rows apart.
   */
  optionsLabel: string;
  onOpenOptions: () => void;
}

function ReviewRow({ review, isMine, optionsLabel, onOpenOptions }: ReviewRowProps) {
  const { t } = useTranslation();
  const { border } = useTheme();
  const { workId, title, body } = review;
  // A spoiler warning takes the place of the text, but title and stars stay visible. Writers see
  // their own text in full.
  const isHidden = review.hasSpoilers && !isMine;

  // The options button stands beside the pressable book area and not inside it, so that pressing
  // it doesn't open the book as well. A null rating draws no stars, and a review without text gets
  // no spoiler warning either, since there is nothing to hide.
  return (
    <View style={[styles.review, { borderTopColor: border }]}>
      <Pressable
        role="button"
        onPress={() => openBookPage(workId)}
        style={({ pressed }) => [styles.book, pressed && styles.pressed]}
      >
        <View aria-hidden>
          <BookCover url={review.coverUrl} title={title} width={44} />
        </View>
        <View style={styles.text}>
          <ThemedText type="smallBold">{title}</ThemedText>
          {review.stars !== null && <StarRatingDisplay stars={review.stars} size={14} />}
          {body && (
            <ThemedText
              type="small"
              themeColor={isHidden ? "textSecondary" : "text"}
              numberOfLines={4}
            >
              {isHidden ? t("book.readers.spoilers") : body}
            </ThemedText>
          )}
        </View>
      </Pressable>
      {!isMine && (
        <IconButton icon={Ellipsis} label={optionsLabel} onPress={onOpenOptions} isPlain />
      )}
    </View>
  );
}

/**
 * The book area takes all the width the options button leaves, and its text column does the same
 * beside the cover, so that long titles wrap instead of pushing the button out.
 */
const styles = StyleSheet.create({
  section: { gap: Spacing.three },
  review: {
    flexDirection: "row",
    alignItems: "flex-start",
    gap: Spacing.two,
    paddingTop: Spacing.three,
    borderTopWidth: StyleSheet.hairlineWidth,
  },
  book: { flex: 1, flexDirection: "row", gap: Spacing.three },
  text: { flex: 1, gap: Spacing.one },
  pressed: { opacity: 0.7 },
});
