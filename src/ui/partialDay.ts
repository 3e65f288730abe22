import { formatDay, type IsoDay, parseDay, toIsoDay } from "./days";

/** How much of a date a reader remembers. */
export type DatePrecision = "day" | "month" | "year";

/** A date known to the day, month or year; `on` is the first day of what is known. */
export interface PartialDay {
  on: IsoDay;
  precision: DatePrecision;
}

/** What stands in the three boxes of a date being typed. */
export interface DateParts {
  year: string;
  month: string;
  day: string;
}

export type DateProblem = "year" | "month" | "dayWithoutMonth" | "day" | "future";

export type DatePartsResult =
  | { kind: "empty" }
  | { kind: "invalid"; problem: DateProblem }
  | { kind: "valid"; value: PartialDay };

export const EARLIEST_READING_YEAR = 1900;
export const EMPTY_DATE_PARTS: DateParts = { year: "", month: "", day: "" };

/** A date of which nothing else is said is known to the day. */
export function toPrecision(value: unknown): DatePrecision {
  return value === "month" || value === "year" ? value : "day";
}

export function toPartialDay(
  on: string | null | undefined,
  precision: string | null | undefined,
): PartialDay | null {
  if (!on) return null;
  return { on, precision: toPrecision(precision) };
}

export function toDateParts(date: PartialDay | null): DateParts {
  if (!date) return EMPTY_DATE_PARTS;
  const [year = "", month = "", day = ""] = date.on.split("-");
  return {
    year,
    month: date.precision === "year" ? "" : month,
    day: date.precision === "day" ? day : "",
  };
}

/** Reads a typed date. `latest` is the last day allowed, as a rule today. */
export function readDateParts(parts: DateParts, latest: IsoDay): DatePartsResult {
  const year = parts.year.trim();
  const month = parts.month.trim();
  const day = parts.day.trim();
  if (!year && !month && !day) return { kind: "empty" };

  const problem = findProblem(year, month, day, latest);
  if (problem) return { kind: "invalid", problem };

  const on = `${year}-${(month || "1").padStart(2, "0")}-${(day || "1").padStart(2, "0")}`;
  if (on > latest) return { kind: "invalid", problem: "future" };
  return { kind: "valid", value: { on, precision: day ? "day" : month ? "month" : "year" } };
}

function findProblem(year: string, month: string, day: string, latest: IsoDay): DateProblem | null {
  const latestYear = parseDay(latest).getFullYear();
  if (!/^\d{4}$/.test(year) || !isBetween(year, EARLIEST_READING_YEAR, latestYear)) return "year";
  if (month && !isShortNumber(month, 12)) return "month";
  if (day && !month) return "dayWithoutMonth";
  return day && !isShortNumber(day, countDays(Number(year), Number(month))) ? "day" : null;
}

function isShortNumber(text: string, highest: number): boolean {
  return /^\d{1,2}$/.test(text) && isBetween(text, 1, highest);
}

function isBetween(text: string, lowest: number, highest: number): boolean {
  return Number(text) >= lowest && Number(text) <= highest;
}

function countDays(year: number, month: number): number {
  return new Date(year, month, 0).getDate();
}

/** The last day of what is known. */
export function getPeriodEnd({ on, precision }: PartialDay): IsoDay {
  const start = parseDay(on);
  if (precision === "year") return toIsoDay(new Date(start.getFullYear(), 11, 31));
  if (precision === "month") {
    return toIsoDay(new Date(start.getFullYear(), start.getMonth() + 1, 0));
  }
  return on;
}

export function endsBeforeStart(start: PartialDay | null, end: PartialDay | null): boolean {
  return start !== null && end !== null && getPeriodEnd(end) < start.on;
}

/** The order in which the locale writes a date's parts. */
export function getDatePartOrder(locale: string): (keyof DateParts)[] {
  const written = new Intl.DateTimeFormat(locale, {
    year: "numeric",
    month: "2-digit",
    day: "2-digit",
  }).format(new Date(2022, 11, 31));
  const places = {
    year: written.indexOf("2022"),
    month: written.indexOf("12"),
    day: written.indexOf("31"),
  };
  const order: (keyof DateParts)[] = ["year", "month", "day"];
  // A locale may write other digits.
  if (order.some((part) => places[part] < 0)) return order;
  return order.sort((one, other) => places[one] - places[other]);
}

/** "Dec 31, 2022", "Dec 2022" or "2022", as the locale writes it. */
export function formatPartialDay({ on, precision }: PartialDay, locale: string): string {
  return formatDay(on, locale, precision);
}
