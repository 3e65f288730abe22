import { useTranslation } from "react-i18next";

import { BookSubheading } from "@/library/BookSectionTitle";
import { StarRatingInput } from "@/ui/StarRating";
import { ThemedText } from "@/ui/ThemedText";

import { useBookPage } from "../bookPage";
import { FinishedCard } from "./FinishedCard";
import { ReviewSummary } from "./ReviewSummary";

/** The reader's own review: being written, written, or on offer. */
export function ReviewBlock() {
  const { t } = useTranslation();
  const { data, review } = useBookPage();
  if (!review.isShown) return null;
  if (review.mode) return <FinishedCard mode={review.mode} />;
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
