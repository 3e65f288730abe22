import { useTranslation } from "react-i18next";

import { toPartialDay } from "@/ui/partialDay";
import { StarRatingInput } from "@/ui/StarRating";
import { ThemedText } from "@/ui/ThemedText";

import { BookSubheading } from "../BookSectionTitle";
import type { BookPageData } from "../pageData";
import type { BookDetails } from "../useBookDetails";
import { FinishedCard } from "./FinishedCard";
import { canOfferReview } from "./reviewOffer";
import { ReviewSummary } from "./ReviewSummary";

interface ReviewBlockProps {
  review: BookDetails["review"];
  data: BookPageData;
}

/** The reader's own review: being written, written, or on offer. */
export function ReviewBlock({ review: { card, ...actions }, data }: ReviewBlockProps) {
  const { t } = useTranslation();
  const [latest] = data.history;

  if (card) {
    const finishedOn = latest && toPartialDay(latest.finishedOn, latest.finishedPrecision);
    return (
      <FinishedCard
        // Another occasion starts with a fresh card.
        key={card.mode}
        mode={card.mode}
        initialReview={
          data.review ??
          (card.stars === null ? null : { stars: card.stars, body: null, hasSpoilers: false })
        }
        isOwned={data.copies.length > 0}
        initialWantsToOwn={data.wishlist?.wantsToOwn ?? false}
        initialDates={
          card.mode === "finished" && finishedOn
            ? { startedOn: toPartialDay(latest.startedOn, latest.startedPrecision), finishedOn }
            : undefined
        }
        onSave={(result) => void actions.save(result)}
        onSkip={actions.close}
        isSaving={actions.isSaving}
        isInset={data.status === "finished"}
      />
    );
  }
  if (data.review) {
    return (
      <>
        <BookSubheading>{t("book.review.title")}</BookSubheading>
        <ReviewSummary review={data.review} onEdit={() => actions.edit()} />
      </>
    );
  }
  if (!canOfferReview(data.history)) return null;
  return (
    <>
      <BookSubheading>{t("book.review.title")}</BookSubheading>
      <ThemedText themeColor="textSecondary">{t("book.rating.rateIt")}</ThemedText>
      <StarRatingInput value={null} onChange={actions.edit} testIDPrefix="book-rate" />
    </>
  );
}
