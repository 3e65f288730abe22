import type { DatePrecision } from "@/ui/partialDay";

/** The largest yearly goal. */
export const READING_GOAL_MAX = 1000;

/** How many weeks the strip of recent reading shows. */
export const RECENT_WEEKS = 8;

/** How much of a reader's goal and streak shows, to them and to others. */
export const GOAL_DISPLAYS = ["everything", "count_only", "hidden"] as const;
export type GoalDisplay = (typeof GOAL_DISPLAYS)[number];

export function isGoalDisplay(value: unknown): value is GoalDisplay {
  return GOAL_DISPLAYS.some((display) => display === value);
}

export interface StatsMonth {
  /** 1 to 12 */
  month: number;
  books: number;
  pages: number;
}

export interface HighlightBook {
  workId: string;
  title: string;
  pages: number;
}

export interface OldestBook {
  workId: string;
  title: string;
  year: number;
}

export interface GenreCount {
  slug: string;
  books: number;
}

export interface AuthorCount {
  name: string;
  books: number;
}

/** One reader's year. */
export interface ReadingStats {
  year: number;
  isMe: boolean;
  booksFinished: number;
  rereads: number;
  booksStopped: number;
  /** Of the finished books, each by its edition or typical length. */
  pagesRead: number;
  booksWithoutPages: number;
  medianDaysToFinish: number | null;
  /** Always twelve. */
  months: readonly StatsMonth[];
  /** Finished in a month that nobody remembers. */
  booksWithoutMonth: number;
  longest: HighlightBook | null;
  shortest: HighlightBook | null;
  oldest: OldestBook | null;
  topGenres: readonly GenreCount[];
  topAuthors: readonly AuthorCount[];
  newAuthors: number;
  goal: number | null;
  /** Those to choose from, newest first. `year` is always one of them. */
  years: readonly number[];
  readingDays: number;
  pagesPerReadingDay: number | null;
  minutesListened: number;
  weeklyStreak: number;
  /** Whether each of the last weeks had reading, the present week last. */
  recentWeeks: readonly boolean[];
  goalDisplay: GoalDisplay;
  showsGoal: boolean;
  showsPace: boolean;
  showsStreak: boolean;
}

/** One reading that ended in the year: finished, or else stopped. Its keys are those of the backend. */
export interface YearBook {
  reading_id: string;
  work_id: string;
  title: string;
  authors: readonly string[];
  cover_url: string | null;
  started_on: string | null;
  started_on_precision: DatePrecision;
  finished_on: string | null;
  finished_on_precision: DatePrecision;
  stopped_on: string | null;
  pages: number | null;
  first_published_year: number | null;
  genres: readonly string[];
  is_reread: boolean;
  is_first_by_author: boolean;
  stars: number | null;
}

export interface TogetherReader {
  id: string;
  username: string;
  displayName: string | null;
  avatarPath: string | null;
}

/** What was read with others in the year. The lists are null for readers who may not see them. */
export interface ReadingTogetherStats {
  clubReads: number;
  rafts: number;
  otherReaders: number | null;
  readers: readonly TogetherReader[] | null;
  workIds: readonly string[] | null;
}

/** Everything a reader ever finished. */
export interface LifetimeStats {
  isMe: boolean;
  booksFinished: number;
  rereads: number;
  booksWithoutDate: number;
  booksStopped: number;
  pagesRead: number;
  booksWithoutPages: number;
  firstYear: number | null;
  topGenres: readonly GenreCount[];
  topAuthors: readonly AuthorCount[];
}
