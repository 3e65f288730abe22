/*
 * Chooses the short texts that stand under a book's title, depending on the place in which it is
 * shown. `describeBook` puts together a caption (reading state or date), a detail (copies, wishes
 * or rereads) and the companions, each null when there is nothing to say. `labelOf` builds on the
 * same texts, so what is spoken agrees with what is seen. Progress and shared reads are passed in
 * and looked up by the book's id.
 */
import { useTranslation } from "@/backend/i18n";
import { getReadingCompanions } from "@/rafts/bookReads";
import type { SharedReadSummary } from "@/rafts/records";
import { formatDay } from "@/ui/days";
import { useFormatLocale } from "@/ui/formatLocale";
import { formatPartialDay } from "@/ui/partialDay";

import type { LibraryBook } from "../books";
import type { LibraryFilters, LibraryPlace } from "../places";
import type { ReadingProgress } from "../progress";
import { formatProgressPercent, getProgressPercent } from "../progressRules";
import { useBareBookLabel } from "../useBookLabel";

/** A book's texts under its title, each where there is something to say in this place. */
interface BookTexts {
  caption: string | null;
  detail: string | null;
  /** Who reads the book with the reader. */
  readingWith: string | null;
}

export function useBookTexts(
  place: LibraryPlace,
  filters: LibraryFilters,
  progress: ReadonlyMap<string, ReadingProgress>,
  sharedReads: readonly SharedReadSummary[],
) {
  const { t } = useTranslation();
  const locale = useFormatLocale();

  const bareLabelOf = useBareBookLabel();

  /** How far the reader is in a book that they are reading. */
  function progressOf(book: LibraryBook): { percent: number; label: string } | null {
    // Progress of a book with another status is ignored, even if the map still has it.
    const known = book.status === "reading" ? progress.get(book.workId) : undefined;
    const percent = known ? getProgressPercent(known) : null;
    // Compared with null, so that 0 percent still counts as known progress.
    return percent === null ? null : { percent, label: formatProgressPercent(percent, locale) };
  }

  function describeReading(book: LibraryBook): string {
    const reached = progressOf(book);
    return reached
      ? t("library.readingPercent", { percent: reached.label })
      : t("book.status.reading");
  }

  function getCaption(book: LibraryBook): string | null {
    const { status, lastFinishedOn, lastFinishedPrecision = "day", lastStoppedOn } = book;
    switch (place) {
      case "finished":
        // A finished book without a date gets no caption, while a stopped one below falls back to
        // its status. The precision goes along so that a date known only in part isn't written as
        // a full day.
        return lastFinishedOn
          ? formatPartialDay({ on: lastFinishedOn, precision: lastFinishedPrecision }, locale)
          : null;
      case "stopped":
        return lastStoppedOn
          ? t("library.stoppedOn", { date: formatDay(lastStoppedOn, locale) })
          : t("book.status.did_not_finish");
      case "wishlist":
        if (status === "reading") return describeReading(book);
        // On the wishlist, only being read or given up is worth a caption; other statuses give
        // none.
        return status === "did_not_finish" ? t("book.status.did_not_finish") : null;
      default:
        if (status === "reading") return describeReading(book);
        // With a status filter the caption would say the same under book after book. A
        // "did_not_finish" book is captioned without a filter and bare with one; books being read
        // have returned above, so they keep their progress either way.
        return filters.status || status === "not_started" ? null : t(`book.status.${status}`);
    }
  }

  function getDetail({
    copyCount = 0,
    isSaved,
    wantsToOwn,
    timesFinished = 0,
  }: LibraryBook): string | null {
    // A single copy isn't worth a count: 1 gives null, 2 gives the text.
    const copies = copyCount > 1 ? t("library.copies", { count: copyCount }) : null;
    switch (place) {
      case "collection":
        return copies;
      case "wishlist":
        return wantsToOwn ? t("library.wantsToOwn") : null;
      case "finished":
        return timesFinished > 1 ? t("library.timesRead", { count: timesFinished }) : null;
      case "stopped":
        return null;
      default:
        // The first that fits wins: several copies, then one copy, then saved. A book with one
        // copy that is also saved is therefore described as being on the shelf.
        if (copies) return copies;
        if (copyCount === 1) return t("library.allPlace.shelf");
        if (!isSaved) return null;
        return t(wantsToOwn ? "library.allPlace.savedWantToOwn" : "library.allPlace.saved");
    }
  }

  function getReadingWith({ status, workId }: LibraryBook): string | null {
    const companions = status === "reading" ? getReadingCompanions(sharedReads, workId) : null;
    if (!companions) return null;
    const { clubName, moreCount: count } = companions;
    const [first, second] = companions.names;
    // A club's name stands for all its readers, so the names aren't used then.
    if (clubName) return t("library.readingWith.club", { club: clubName });
    // The names and the number of further readers choose the text: one name and 0 more gives
    // "one", one name and 2 more "oneAndMore", two names and 0 more "two", two names and 3 more
    // "more".
    if (!second)
      return t(`library.readingWith.${count > 0 ? "oneAndMore" : "one"}`, { first, count });
    return t(`library.readingWith.${count > 0 ? "more" : "two"}`, { first, second, count });
  }

  function describeBook(book: LibraryBook): BookTexts {
    return {
      caption: getCaption(book),
      detail: getDetail(book),
      readingWith: getReadingWith(book),
    };
  }

  /** What a screen reader says for a book of which only the spine shows. */
  function labelOf(book: LibraryBook, isFavorite: boolean): string {
    const { caption, detail, readingWith } = describeBook(book);
    // Companions take the place of the detail here, so the label carries at most two of the three
    // texts.
    return bareLabelOf(book, isFavorite, [caption, readingWith ?? detail]);
  }

  return { describeBook, describeReading, progressOf, labelOf };
}
