/** A day on the reader's calendar, such as "2022-12-31". As texts, days sort in their order. */
export type IsoDay = string;

const DAY_MS = 24 * 60 * 60 * 1000;
const SIX_DAYS_MS = 6 * DAY_MS;

/** Local midnight at the start of the day. */
export function parseDay(day: IsoDay): Date {
  const [year = 0, month = 1, dayOfMonth = 1] = day.split("-").map(Number);
  return new Date(year, month - 1, dayOfMonth);
}

export function toIsoDay(date: Date): IsoDay {
  const pad = (number: number) => String(number).padStart(2, "0");
  return `${date.getFullYear()}-${pad(date.getMonth() + 1)}-${pad(date.getDate())}`;
}

/** By the calendar alone: clocks that change make no difference. Negative for a day that has passed. */
export function daysUntil(day: IsoDay, today: IsoDay): number {
  return Math.round((Date.parse(day) - Date.parse(today)) / DAY_MS);
}

export function addDays(day: IsoDay, count: number): IsoDay {
  return new Date(Date.parse(day) + count * DAY_MS).toISOString().slice(0, 10);
}

/** The reader's own day, which every write that depends on "today" sends. */
export function todayIsoDay(): IsoDay {
  return toIsoDay(new Date());
}

const formats = {
  year: { year: "numeric" },
  month: { year: "numeric", month: "short" },
  day: { year: "numeric", month: "short", day: "numeric" },
  longDay: { dateStyle: "long" },
  dayOfYear: { month: "short", day: "numeric" },
  monthOfYear: { year: "numeric", month: "long" },
  longMonth: { month: "long" },
  shortMonth: { month: "short" },
  narrowMonth: { month: "narrow" },
  weekday: { weekday: "short" },
  longWeekday: { weekday: "long" },
  dayOfWeek: { weekday: "short", month: "short", day: "numeric" },
  dayOfMonth: { day: "numeric" },
  time: { hour: "numeric", minute: "2-digit" },
  weekdayTime: { weekday: "long", hour: "numeric", minute: "2-digit" },
  moment: { dateStyle: "medium", timeStyle: "short" },
  appointment: {
    weekday: "short",
    month: "short",
    day: "numeric",
    hour: "numeric",
    minute: "2-digit",
  },
} satisfies Record<string, Intl.DateTimeFormatOptions>;

// Making a formatter takes far longer than using it, and lists use one for every row.
const formatters = new Map<string, Intl.DateTimeFormat>();

function format(date: Date, locale: string, name: keyof typeof formats): string {
  const key = `${name} ${locale}`;
  let formatter = formatters.get(key);
  if (!formatter) {
    formatter = new Intl.DateTimeFormat(locale, { ...formats[name], timeZone: "UTC" });
    formatters.set(key, formatter);
  }
  return formatter.format(toUtc(date));
}

/** When clocks in UTC show the same: a formatter keeps its time zone for good, and a reader travels. */
function toUtc(date: Date): number {
  const [hours, minutes] = [date.getHours(), date.getMinutes()];
  return Date.UTC(date.getFullYear(), date.getMonth(), date.getDate(), hours, minutes);
}

/** "Dec 31, 2022", as the locale writes it; less of it when only the month or year is known. */
export function formatDay(
  day: IsoDay,
  locale: string,
  precision: "day" | "month" | "year" = "day",
): string {
  return format(parseDay(day), locale, precision);
}

/** The same for a moment: the day on which it fell here, or the named parts of it. */
export function formatDate(
  moment: string | Date,
  locale: string,
  parts: keyof typeof formats = "day",
): string {
  return format(new Date(moment), locale, parts);
}

/** The day and the time of a moment, and its time alone. */
export function formatMoment(moment: string | Date, locale: string): string {
  return format(new Date(moment), locale, "moment");
}

/** "Thu, Mar 5, 7:30 PM", for what lies no more than a few weeks away. */
export function formatAppointment(moment: string | Date, locale: string): string {
  return format(new Date(moment), locale, "appointment");
}

export function formatTime(moment: string | Date, locale: string): string {
  return format(new Date(moment), locale, "time");
}

/** "tomorrow", "3 days ago"; null on phones whose script engine can't say it. */
export function formatRelativeDays(days: number, locale: string): string | null {
  // The type says it is always there; the phone's engine has none.
  const Formatter = Intl.RelativeTimeFormat as typeof Intl.RelativeTimeFormat | undefined;
  return Formatter ? new Formatter(locale, { numeric: "auto" }).format(days, "day") : null;
}

/** When a message came: the time today, else the weekday, the day or the whole date. */
export function formatMessageTime(moment: string | Date, locale: string, now: Date): string {
  const sent = new Date(moment);
  if (toIsoDay(sent) === toIsoDay(now)) return format(sent, locale, "time");
  if (now.getTime() - sent.getTime() < SIX_DAYS_MS) return format(sent, locale, "weekday");
  return formatShortDate(sent, locale, now);
}

/** "Dec 31", with its year when that isn't the present one. */
export function formatShortDate(moment: string | Date, locale: string, now: Date): string {
  const date = new Date(moment);
  const isThisYear = date.getFullYear() === now.getFullYear();
  return format(date, locale, isThisYear ? "dayOfYear" : "day");
}
