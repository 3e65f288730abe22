import { useTranslation } from "@/backend/i18n";
import { unfinishQuestionKey } from "@/library/unfinish";
import { BookRaftChip } from "@/rafts/BookRaftChip";
import { formatDay } from "@/ui/days";
import { ErrorText } from "@/ui/ErrorText";
import { useFormatLocale } from "@/ui/formatLocale";
import { InlinePrompt } from "@/ui/InlinePrompt";
import { PageCard } from "@/ui/PageCard";
import { PoliteNote } from "@/ui/PoliteNote";

import { BookActions } from "./BookActions";
import { useBookPage } from "./bookPage";
import { OwnershipNotice } from "./copies/OwnershipNotice";
import { ProgressEditor } from "./progress/ProgressEditor";
import { ReadingProgressCard } from "./progress/ReadingProgressCard";
import { RetryLine } from "./RetryLine";

/** Where the reader is with the book, what they can do next, and what just came of it. */
export function ReadingCard() {
  const { t } = useTranslation();
  const { data, wasRemoved, isInMyBooks, progress } = useBookPage();
  return (
    <PageCard>
      {data.status === "reading" && <ReadingProgressCard />}
      {/* The read ended on another device: what was typed here doesn't go without a word. */}
      {data.status !== "reading" && progress.wasRefused && <ProgressEditor />}
      <BookActions />
      <PoliteNote>
        {wasRemoved && !isInMyBooks ? t("book.removeFromMyBooks.done") : null}
      </PoliteNote>
      <UnfinishQuestion />
      <OwnershipNotice />
      <OutOfDateNote />
      <BookRaftChip reads={data.sharedReads ?? []} />
    </PageCard>
  );
}

function UnfinishQuestion() {
  const { t } = useTranslation();
  const locale = useFormatLocale();
  const { title, data, unfinish } = useBookPage();
  const { question } = unfinish;
  if (!question) return null;

  const { finishedOn, finishedPrecision } = question;
  const date = finishedOn ? formatDay(finishedOn, locale, finishedPrecision) : "";
  return (
    <InlinePrompt
      message={t(unfinishQuestionKey(question, data.history), { title, date })}
      primaryLabel={t("book.unfinish.action")}
      onPrimary={() => void unfinish.run(true)}
      secondaryLabel={t("common.cancel")}
      onSecondary={unfinish.closeQuestion}
    />
  );
}

/** The page stands, but couldn't be read again. */
function OutOfDateNote() {
  const { t } = useTranslation();
  const { error } = useBookPage();
  return (
    error && (
      <RetryLine>
        <ErrorText message={t("book.outOfDate")} />
      </RetryLine>
    )
  );
}
