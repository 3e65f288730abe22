import { daysUntil } from "@/ui/days";

import { authorKey } from "./parsing";
import type { AuthorCount, LifetimeStats, ReadingStats, YearBook } from "./records";

type Totals = Pick<
  ReadingStats | LifetimeStats,
  "booksFinished" | "booksWithoutPages" | "pagesRead"
>;

export interface RatingSummary {
  /** To one decimal; null without ratings. */
  average: number | null;
  reviews: number;
  /** From 5 stars down to 1. Half stars count with the full ones below them. */
  byStar: { stars: number; books: number }[];
}

export type SummaryTile = "pages" | "readingNow" | "unknown";

/** Whether at least half of the finished books have a page count. */
export function hasReliablePageTotal({ booksFinished, booksWithoutPages }: Totals): boolean {
  return booksWithoutPages * 2 <= booksFinished;
}

export function getAveragePages(totals: Totals): number | null {
  const counted = totals.booksFinished - totals.booksWithoutPages;
  return counted > 0 && hasReliablePageTotal(totals)
    ? Math.round(totals.pagesRead / counted)
    : null;
}

/** What a summary tells first, given the book that is being read now, if any. */
export function getSummaryFirstTile(totals: Totals, readingNow: unknown): SummaryTile {
  if (hasReliablePageTotal(totals) && totals.pagesRead > 0) return "pages";
  return readingNow === null || readingNow === undefined ? "unknown" : "readingNow";
}

export function getRepeatAuthors(authors: readonly AuthorCount[]): AuthorCount[] {
  return authors.filter(({ books }) => books >= 2);
}

export function getFinishedBooks(books: readonly YearBook[]): YearBook[] {
  return books.filter((book) => book.finished_on !== null);
}

/** The first reading of each work. */
export function uniqueByWork(books: readonly YearBook[]): YearBook[] {
  const seen = new Set<string>();
  return books.filter(({ work_id: workId }) => !seen.has(workId) && seen.add(workId));
}

const finishedWorks = (books: readonly YearBook[]) => uniqueByWork(getFinishedBooks(books));

/** What was finished in a month from 1 to 12, as far as the month is known. */
export function getMonthBooks(books: readonly YearBook[], month: number): YearBook[] {
  return getFinishedBooks(books).filter(
    (book) =>
      book.finished_on_precision !== "year" && Number(book.finished_on?.slice(5, 7)) === month,
  );
}

export function getGenreBooks(books: readonly YearBook[], slug: string): YearBook[] {
  return finishedWorks(books).filter(({ genres }) => genres.includes(slug));
}

export function getAuthorBooks(books: readonly YearBook[], name: string): YearBook[] {
  const wanted = authorKey(name);
  return finishedWorks(books).filter(({ authors }) =>
    authors.some((author) => authorKey(author) === wanted),
  );
}

/** The books that both readers finished, as the other reader's rows. */
export function getSharedBooks(mine: readonly YearBook[], theirs: readonly YearBook[]): YearBook[] {
  const myWorks = new Set(getFinishedBooks(mine).map((book) => book.work_id));
  return finishedWorks(theirs).filter((book) => myWorks.has(book.work_id));
}

/** Null unless both days are known. */
export function getDaysToFinish(book: YearBook): number | null {
  const { started_on: start, finished_on: end } = book;
  const areDaysKnown = book.started_on_precision === "day" && book.finished_on_precision === "day";
  return start && end && areDaysKnown ? daysUntil(end, start) : null;
}

/** The reading that took most days, re-reads included; of several the first by title. */
export function getSlowestRead(
  books: readonly YearBook[],
): { book: YearBook; days: number } | null {
  let slowest: { book: YearBook; days: number } | null = null;
  for (const book of getFinishedBooks(books)) {
    const days = getDaysToFinish(book);
    if (days === null || days < 1) continue;
    const isSlower =
      !slowest ||
      days > slowest.days ||
      (days === slowest.days && book.title.localeCompare(slowest.book.title) < 0);
    if (isSlower) slowest = { book, days };
  }
  return slowest;
}

export function getRatingSummary(books: readonly YearBook[]): RatingSummary {
  const stars = finishedWorks(books).flatMap((book) => book.stars ?? []);
  const total = stars.reduce((sum, one) => sum + one, 0);
  return {
    average: stars.length > 0 ? Math.round((total / stars.length) * 10) / 10 : null,
    reviews: stars.length,
    byStar: [5, 4, 3, 2, 1].map((star) => ({
      stars: star,
      books: stars.filter((one) => Math.floor(one) === star).length,
    })),
  };
}
