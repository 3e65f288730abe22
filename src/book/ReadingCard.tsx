import { useTranslation } from "react-i18next";

import type { Edition } from "@/catalog/editions";
import { CopyAddedNote } from "@/contributions/CopyAddedNote";
import { type UnfinishResult, unfinishQuestionKey } from "@/library/unfinish";
import { formatDay } from "@/ui/days";
import { ErrorText } from "@/ui/ErrorText";
import { useFormatLocale } from "@/ui/formatLocale";
import { InlinePrompt } from "@/ui/InlinePrompt";
import { PoliteNote } from "@/ui/PoliteNote";
import { UndoBar } from "@/ui/UndoBar";

import { BookActions } from "./BookActions";
import { PageCard } from "./PageCard";
import type { BookPageData } from "./pageData";
import { ReadingProgressCard } from "./progress/ReadingProgressCard";
import { useStatusSummary } from "./readingTexts";
import { ReviewBlock } from "./reviews/ReviewBlock";
import { canOfferReview } from "./reviews/reviewOffer";
import type { BookDetails } from "./useBookDetails";

interface ReadingCardProps {
  details: BookDetails;
  data: BookPageData;
  title: string;
  edition: Edition | null;
}

/** Where the reader is with the book, what they can do next, and what just came of it. */
export function ReadingCard({ details, data, title, edition }: ReadingCardProps) {
  const { t } = useTranslation();
  const { page, progress, reads, review, ownership } = details;
  const statusSummary = useStatusSummary(data);
  const hasReviewBlock =
    review.card !== null || data.review !== null || canOfferReview(data.history);

  return (
    <PageCard>
      {data.status === "reading" && (
        <ReadingProgressCard
          workId={page.workId}
          title={title}
          progress={progress.progress}
          isLoaded={progress.isLoaded}
          isUnavailable={progress.isUnavailable}
          editionPageCount={data.copies.at(-1)?.pageCount ?? edition?.pageCount ?? null}
          isEditing={progress.isEditing}
          onEditingChange={progress.setIsEditing}
          onSave={progress.save}
          onMarkFinished={() => void reads.changeStatus("finished")}
          onHistoryChanged={() => void progress.reload()}
        />
      )}
      <BookActions
        status={data.status}
        isSaved={data.wishlist !== null}
        isOwned={data.copies.length > 0}
        onStatusChange={(status) => {
          progress.setIsEditing(false);
          void reads.changeStatus(status);
        }}
        onToggleSaved={details.toggleSaved}
        onOpenCollection={ownership.pressOwn}
        onUnfinish={() => void reads.unfinish()}
        finishedSummary={statusSummary}
      >
        {data.status === "finished" && hasReviewBlock && (
          <ReviewBlock review={review} data={data} />
        )}
      </BookActions>
      <ErrorText message={page.writeError} />
      <PoliteNote>{details.wasRemoved ? t("book.removeFromMyBooks.done") : null}</PoliteNote>
      {reads.unfinishQuestion && (
        <UnfinishQuestion title={title} question={reads.unfinishQuestion} reads={reads} />
      )}
      <OwnershipNotice details={details} data={data} />
      {ownership.isSavedQuestionShown && (
        <InlinePrompt
          message={t("book.prompt.ownedWishlisted")}
          primaryLabel={t("book.prompt.remove")}
          onPrimary={() => void details.changeWish(null)}
          secondaryLabel={t("book.prompt.keep")}
          onSecondary={ownership.closeSavedQuestion}
        />
      )}
    </PageCard>
  );
}

interface UnfinishQuestionProps {
  title: string;
  question: UnfinishResult;
  reads: BookDetails["reads"];
}

function UnfinishQuestion({ title, question, reads }: UnfinishQuestionProps) {
  const { t } = useTranslation();
  const locale = useFormatLocale();
  const { finishedOn, finishedPrecision } = question;
  const date = finishedOn ? formatDay(finishedOn, locale, finishedPrecision) : "";
  return (
    <InlinePrompt
      message={t(unfinishQuestionKey(question), { title, date })}
      primaryLabel={t("book.unfinish.action")}
      onPrimary={() => void reads.unfinish(true)}
      secondaryLabel={t("common.cancel")}
      onSecondary={reads.closeUnfinishQuestion}
    />
  );
}

function OwnershipNotice({ details, data }: Pick<ReadingCardProps, "details" | "data">) {
  const { t } = useTranslation();
  const { ownership } = details;
  const { notice } = ownership;

  switch (notice?.kind) {
    case "confirmRemoval":
      return (
        <InlinePrompt
          message={
            data.copies.length === 1
              ? t("book.unown.confirmOne")
              : t("book.unown.confirmMany", { count: data.copies.length })
          }
          primaryLabel={t("book.unown.remove")}
          onPrimary={() => ownership.removeAll({ isConfirmed: true })}
          secondaryLabel={t("book.unown.keep")}
          onSecondary={ownership.closeNotice}
        />
      );
    case "removed":
      return (
        <UndoBar
          message={t("book.copyRemoved.message")}
          onUndo={ownership.undo}
          isUndoing={ownership.isBusy}
        />
      );
    case "added":
      return (
        <CopyAddedNote
          workId={details.page.workId}
          copy={data.copies.find(({ id }) => id === notice.copyId) ?? null}
          coverState={details.cover.copyStates?.find(({ id }) => id === notice.copyId)}
          isUndoing={ownership.isBusy}
          onUndo={ownership.undo}
          onSaved={() => {
            ownership.closeNotice();
            void ownership.readCopies();
          }}
        />
      );
    default:
      return null;
  }
}
