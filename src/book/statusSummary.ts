import { useTranslation } from "react-i18next";

import { isOpenRead } from "@/library/readings";
import { formatDay } from "@/ui/days";
import { useFormatLocale } from "@/ui/formatLocale";

import type { BookPageData } from "./pageData";

/** "Reading since Dec 5", "Finished 2019": the status with the date that goes with it. */
export function useStatusSummary({ status, history }: BookPageData): string {
  const { t } = useTranslation();
  const locale = useFormatLocale();
  const [latest] = history;

  if (latest) {
    const { startedOn, finishedOn, stoppedOn } = latest;
    if (status === "reading" && isOpenRead(latest) && startedOn) {
      const date = formatDay(startedOn, locale, latest.startedPrecision);
      return t("book.history.reading", { date });
    }
    if (status === "finished" && finishedOn) {
      const date = formatDay(finishedOn, locale, latest.finishedPrecision);
      return t("book.history.finished", { date });
    }
    if (status === "finished" && latest.isFinishedUndated) return t("book.history.finishedUndated");
    if (status === "did_not_finish" && stoppedOn) {
      return t("book.history.stopped", { date: formatDay(stoppedOn, locale) });
    }
  }
  return t(`book.status.${status}`);
}
