import { dayOrNull, isRecord, listOf, numberFrom, textOrNull, toCount } from "@/backend/readers";
import { toPrecision } from "@/ui/partialDay";

import {
  type AuthorCount,
  type GenreCount,
  isGoalDisplay,
  type LifetimeStats,
  type ReadingStats,
  type ReadingTogetherStats,
  RECENT_WEEKS,
  type StatsMonth,
  type TogetherReader,
  type YearBook,
} from "./records";

// One bad value never costs the rest of a reply: each falls back by itself.

type Reply = Record<string, unknown>;

const countOrNull = (value: unknown) =>
  typeof value === "number" && Number.isFinite(value) ? Math.round(value) : null;

const filledText = (value: unknown) => textOrNull(value) || null;

const texts = (value: unknown) => listOf(value, filledText);

function list<Entry>(value: unknown, read: (entry: Reply) => Entry | null): Entry[] {
  return listOf(value, (entry) => (isRecord(entry) ? read(entry) : null));
}

/** Null without a year: the viewer may not see these stats. */
export function parseReadingStats(reply: unknown): ReadingStats | null {
  if (!isRecord(reply)) return null;
  const year = countOrNull(reply.year);
  if (year === null) return null;

  const isMe = reply.isMe === true;
  const goal = countOrNull(reply.goal);
  const goalDisplay = isGoalDisplay(reply.goalDisplay) ? reply.goalDisplay : "everything";
  return {
    year,
    isMe,
    booksFinished: toCount(reply.booksFinished),
    rereads: toCount(reply.rereads),
    booksStopped: toCount(reply.booksStopped),
    pagesRead: toCount(reply.pagesRead),
    booksWithoutPages: toCount(reply.booksWithoutPages),
    medianDaysToFinish: countOrNull(reply.medianDaysToFinish),
    months: parseMonths(reply.months),
    booksWithoutMonth: toCount(reply.booksWithoutMonth),
    longest: parseHighlight(reply.longest, "pages"),
    shortest: parseHighlight(reply.shortest, "pages"),
    oldest: parseHighlight(reply.oldest, "year"),
    topGenres: parseGenres(reply.topGenres),
    topAuthors: parseAuthors(reply.topAuthors),
    newAuthors: toCount(reply.newAuthors),
    goal,
    years: parseYears(reply.years, year),
    readingDays: toCount(reply.readingDays),
    pagesPerReadingDay: countOrNull(reply.pagesPerReadingDay),
    minutesListened: toCount(reply.minutesListened),
    weeklyStreak: toCount(reply.weeklyStreak),
    recentWeeks: parseRecentWeeks(reply.recentWeeks),
    goalDisplay,
    showsGoal: goal !== null && goalDisplay !== "hidden",
    showsPace: isMe && goal !== null && goalDisplay === "everything",
    showsStreak: goalDisplay === "everything" && typeof reply.weeklyStreak === "number",
  };
}

function parseMonths(value: unknown): StatsMonth[] {
  const sent = list(value, ({ month, books, pages }) => ({
    month: toCount(month),
    books: toCount(books),
    pages: toCount(pages),
  }));
  return Array.from({ length: 12 }, (_, index) => {
    const month = index + 1;
    return sent.findLast((entry) => entry.month === month) ?? { month, books: 0, pages: 0 };
  });
}

function parseHighlight<Figure extends "pages" | "year">(value: unknown, figure: Figure) {
  if (!isRecord(value)) return null;
  const workId = filledText(value.workId);
  const title = filledText(value.title);
  const number = countOrNull(value[figure]);
  if (!workId || !title || number === null) return null;
  return { workId, title, [figure]: number } as Record<"workId" | "title", string> &
    Record<Figure, number>;
}

const parseGenres = (value: unknown): GenreCount[] =>
  list(value, (entry) => {
    const slug = filledText(entry.slug);
    return slug ? { slug, books: toCount(entry.books) } : null;
  });

const parseAuthors = (value: unknown): AuthorCount[] =>
  mergeAuthorsByName(
    list(value, (entry) => {
      const name = filledText(entry.name);
      return name ? { name, books: toCount(entry.books) } : null;
    }),
  );

/** What makes two spellings one author. */
export const authorKey = (name: string) => name.trim().toLocaleLowerCase();

/** The catalog can hold one author several times. The first spelling stays; most books come first. */
export function mergeAuthorsByName(authors: readonly AuthorCount[]): AuthorCount[] {
  const merged = new Map<string, AuthorCount>();
  for (const { name, books } of authors) {
    const key = authorKey(name);
    const known = merged.get(key);
    merged.set(key, known ? { ...known, books: known.books + books } : { name, books });
  }
  const { compare } = new Intl.Collator(undefined, { sensitivity: "base" });
  return [...merged.values()].sort(
    (one, other) => other.books - one.books || compare(one.name, other.name),
  );
}

function parseYears(value: unknown, shownYear: number): number[] {
  const sent = Array.isArray(value) ? (value as unknown[]) : [];
  const years = sent.filter((year): year is number => Number.isInteger(year));
  return [...new Set([...years, shownYear])].sort((one, other) => other - one);
}

function parseRecentWeeks(value: unknown): boolean[] {
  const sent = Array.isArray(value) ? (value as unknown[]) : [];
  return Array.from(
    { length: RECENT_WEEKS },
    (_, index) => sent[sent.length - RECENT_WEEKS + index] === true,
  );
}

export function parseYearBooks(reply: unknown): YearBook[] {
  return list(reply, (row) => {
    const readingId = filledText(row.reading_id);
    const workId = filledText(row.work_id);
    const title = filledText(row.title);
    const finishedOn = dayOrNull(row.finished_on);
    const stoppedOn = finishedOn ? null : dayOrNull(row.stopped_on);
    if (!readingId || !workId || !title || !(finishedOn ?? stoppedOn)) return null;

    const stars = numberFrom(row.stars);
    return {
      reading_id: readingId,
      work_id: workId,
      title,
      authors: texts(row.authors),
      cover_url: filledText(row.cover_url),
      started_on: dayOrNull(row.started_on),
      started_on_precision: toPrecision(row.started_on_precision),
      finished_on: finishedOn,
      finished_on_precision: toPrecision(row.finished_on_precision),
      stopped_on: stoppedOn,
      pages: countOrNull(row.pages),
      first_published_year: countOrNull(row.first_published_year),
      genres: texts(row.genres),
      is_reread: row.is_reread === true,
      is_first_by_author: row.is_first_by_author === true,
      stars: stars !== null && stars >= 0.5 && stars <= 5 ? stars : null,
    };
  });
}

export function parseReadingTogether(reply: unknown): ReadingTogetherStats | null {
  if (!isRecord(reply)) return null;
  return {
    clubReads: toCount(reply.clubReads),
    rafts: toCount(reply.rafts),
    otherReaders: countOrNull(reply.otherReaders),
    readers: Array.isArray(reply.readers) ? list(reply.readers, parseReader) : null,
    workIds: Array.isArray(reply.workIds) ? texts(reply.workIds) : null,
  };
}

function parseReader(entry: Reply): TogetherReader | null {
  const id = filledText(entry.id);
  const username = filledText(entry.username);
  if (!id || !username) return null;
  const [displayName, avatarPath] = [filledText(entry.displayName), filledText(entry.avatarPath)];
  return { id, username, displayName, avatarPath };
}

export function parseLifetimeStats(reply: unknown): LifetimeStats | null {
  if (!isRecord(reply)) return null;
  return {
    isMe: reply.isMe === true,
    booksFinished: toCount(reply.booksFinished),
    rereads: toCount(reply.rereads),
    booksWithoutDate: toCount(reply.booksWithoutDate),
    booksStopped: toCount(reply.booksStopped),
    pagesRead: toCount(reply.pagesRead),
    booksWithoutPages: toCount(reply.booksWithoutPages),
    firstYear: countOrNull(reply.firstYear),
    topGenres: parseGenres(reply.topGenres),
    topAuthors: parseAuthors(reply.topAuthors),
  };
}
