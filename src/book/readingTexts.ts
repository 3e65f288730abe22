import { useTranslation } from "@/backend/i18n";
import type { Reading } from "@/library/readings";
import type { ReadingStatus } from "@/library/readingStatus";
import { formatDay } from "@/ui/days";
import { useFormatLocale } from "@/ui/formatLocale";

import type { BookPageData } from "./pageData";

/** "Reading since Dec 5", "Finished 2019": a read with the date that says most about it. */
export function useReadingText(): (reading: Reading) => string {
  const { t } = useTranslation();
  const locale = useFormatLocale();
  return ({ startedOn, finishedOn, stoppedOn, ...reading }) => {
    if (finishedOn) {
      const date = formatDay(finishedOn, locale, reading.finishedPrecision);
      return t("book.history.finished", { date });
    }
    if (reading.isFinishedUndated) return t("book.history.finishedUndated");
    if (stoppedOn) return t("book.history.stopped", { date: formatDay(stoppedOn, locale) });
    if (!startedOn) return t("book.history.started");
    const date = formatDay(startedOn, locale, reading.startedPrecision);
    return t("book.history.reading", { date });
  };
}

/** The reader's status, told by the newest read that says the same; for a book to start again, by its last read. */
export function useStatusSummary({ status, history }: BookPageData): string {
  const { t } = useTranslation();
  const textOf = useReadingText();
  const latest = history.find(
    (reading) => status === "not_started" || getDatedStatus(reading) === status,
  );
  return latest ? textOf(latest) : t(`book.status.${status}`);
}

function getDatedStatus(reading: Reading): ReadingStatus | null {
  if (reading.finishedOn ?? reading.isFinishedUndated) return "finished";
  if (reading.stoppedOn) return "did_not_finish";
  return reading.startedOn ? "reading" : null;
}
