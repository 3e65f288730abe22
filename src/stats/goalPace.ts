import { READING_GOAL_MAX, type ReadingStats, type StatsMonth } from "./records";

const DAY_MS = 86_400_000;
const DAYS_IN_MONTH = 30.4375;

/** Where a goal stands against an even pace through its year. */
export type GoalPace =
  | { kind: "done" }
  | { kind: "onPace" }
  | { kind: "ended"; books: number }
  | { kind: "ahead"; books: number }
  | { kind: "behind"; books: number };

export interface GoalRemaining {
  books: number;
  /** Null when a rate would say nothing, such as in the last week. */
  rate: { per: "week" | "month"; books: number } | null;
}

export interface CumulativeFinish {
  /** How much of the year had passed, from 0 to 1. */
  share: number;
  books: number;
}

export type MonthTiming = "past" | "current" | "future";

const startOfYear = (year: number) => new Date(year, 0, 1).getTime();

const startOfDay = (date: Date, daysLater = 0) =>
  new Date(date.getFullYear(), date.getMonth(), date.getDate() + daysLater);

/** How much of the year has passed at the end of the day, from 0 to 1. */
export function getYearShare(year: number, date: Date): number {
  const [start, end] = [startOfYear(year), startOfYear(year + 1)];
  const share = (startOfDay(date, 1).getTime() - start) / (end - start);
  return Math.min(1, Math.max(0, share));
}

/** What an even pace reaches by the end of the day. */
export function getEvenPaceBooks(goal: number, year: number, date: Date): number {
  return Math.round(goal * getYearShare(year, date));
}

export function getGoalPace(
  goal: number,
  finished: number,
  year: number,
  today: Date,
): GoalPace | null {
  if (goal <= 0) return null;
  if (finished >= goal) return { kind: "done" };
  if (year < today.getFullYear()) return { kind: "ended", books: goal - finished };
  if (year > today.getFullYear()) return null;

  const lead = finished - goal * getYearShare(year, today);
  if (lead >= 1) return { kind: "ahead", books: Math.round(lead) };
  if (lead <= -1) return { kind: "behind", books: Math.round(-lead) };
  return { kind: "onPace" };
}

/** What is left of this year's goal, and how many books a week or month that makes. */
export function getGoalRemaining(
  goal: number,
  finished: number,
  year: number,
  today: Date,
): GoalRemaining | null {
  if (goal <= 0 || finished >= goal || year !== today.getFullYear()) return null;

  const books = goal - finished;
  const timeLeft = startOfYear(year + 1) - startOfDay(today).getTime();
  const days = Math.max(1, Math.round(timeLeft / DAY_MS));
  const perWeek = books / (days / 7);
  if (days > 7 && perWeek >= 1) {
    return { books, rate: { per: "week", books: Math.round(perWeek) } };
  }
  if (days > 31) {
    const perMonth = Math.round(books / (days / DAYS_IN_MONTH));
    return { books, rate: { per: "month", books: Math.max(1, perMonth) } };
  }
  return { books, rate: null };
}

/** The finished books so far, at the start of the year and at the end of each month up to today. */
export function getCumulativeFinishes(
  months: readonly StatsMonth[],
  year: number,
  today: Date,
): CumulativeFinish[] {
  if (year > today.getFullYear()) return [];

  const points: CumulativeFinish[] = [{ share: 0, books: 0 }];
  let books = 0;
  for (const { month, books: finished } of months) {
    const timing = getMonthTiming(year, month, today);
    if (timing === "future") break;
    books += finished;
    const lastDay = timing === "current" ? today : new Date(year, month, 0);
    points.push({ share: getYearShare(year, lastDay), books });
  }
  return points;
}

export function getMonthTiming(year: number, month: number, today: Date): MonthTiming {
  const distance = (year - today.getFullYear()) * 12 + (month - 1 - today.getMonth());
  if (distance === 0) return "current";
  return distance < 0 ? "past" : "future";
}

/** How high each month's bar stands beside the highest, from 0 to 1. */
export function monthBarShares(
  months: readonly StatsMonth[],
  key: "books" | "pages" = "books",
): number[] {
  const largest = Math.max(0, ...months.map((month) => month[key]));
  return months.map((month) => (largest === 0 ? 0 : month[key] / largest));
}

/** The typed goal, or null when it is none. */
export function parseGoalInput(text: string): number | null {
  const typed = text.trim();
  const goal = /^[0-9]+$/.test(typed) ? Number(typed) : 0;
  return goal >= 1 && goal <= READING_GOAL_MAX ? goal : null;
}

/**
 * The newest first. The present year is there before its first book, and in December a reader can already set a
 * goal for the coming one.
 */
export function getPickerYears(
  { years, isMe }: Pick<ReadingStats, "years" | "isMe">,
  today: Date,
): number[] {
  const thisYear = today.getFullYear();
  const isDecember = today.getMonth() === 11;
  const present = isMe && isDecember ? [thisYear + 1, thisYear] : [thisYear];
  return [...new Set([...present, ...years])].sort((one, other) => other - one);
}

/** The start of the Monday on or before the date, or of one some weeks earlier. */
export function getWeekStart(date: Date, weeksBack: number): Date {
  const daysSinceMonday = (date.getDay() + 6) % 7;
  return startOfDay(date, -daysSinceMonday - 7 * weeksBack);
}
