/** What progress is typed in; "time" is what was heard of an audiobook. */
export type ProgressUnit = "page" | "percent" | "time";

export const PROGRESS_MAX_PAGES = 20000;
/** 100 hours. */
export const PROGRESS_MAX_MINUTES = 6000;

/** Shown through the texts under `book.progress.errors`; for time, "pastEnd" has its own there. */
export type ProgressProblem =
  "invalidPage" | "invalidPercent" | "invalidTotal" | "pastEnd" | "invalidTime" | "invalidLength";

/** How far a reader is, and of how much. */
export interface ProgressUpdate {
  page: number | null;
  percent: number | null;
  totalPages: number | null;
  minutes?: number | null;
  totalMinutes?: number | null;
}

export type ProgressInputResult =
  | (ProgressUpdate & {
      ok: true;
      /** The end of the book is reached, so it may be finished. */
      isAtEnd: boolean;
    })
  | { ok: false; error: ProgressProblem };

/** Minutes from "5:20" or "320"; null when the text is neither, or more than an audiobook has. */
export function parseDurationInput(text: string): number | null {
  const trimmed = text.trim();
  const clock = /^(\d{1,3}):([0-5]?\d)$/.exec(trimmed);
  if (!clock && !/^\d{1,4}$/.test(trimmed)) return null;
  const minutes = clock ? Number(clock[1]) * 60 + Number(clock[2]) : Number(trimmed);
  return minutes <= PROGRESS_MAX_MINUTES ? minutes : null;
}

function parsePages(text: string): number | null {
  return /^\d{1,6}$/.test(text) && Number(text) <= PROGRESS_MAX_PAGES ? Number(text) : null;
}

export function parseProgressInput(
  unit: ProgressUnit,
  valueText: string,
  totalText: string,
): ProgressInputResult {
  const value = valueText.trim();
  const total = totalText.trim();
  const refuse = (error: ProgressProblem) => ({ ok: false, error }) as const;

  if (unit === "percent") {
    const percent = Number(value.replace(",", "."));
    if (!/^\d{1,3}([.,]\d{1,2})?$/.test(value) || percent > 100) return refuse("invalidPercent");
    return { ok: true, page: null, percent, totalPages: null, isAtEnd: percent === 100 };
  }

  const parse = unit === "page" ? parsePages : parseDurationInput;
  const reached = parse(value);
  if (reached === null) return refuse(unit === "page" ? "invalidPage" : "invalidTime");
  const length = total === "" ? null : parse(total);
  if (total !== "" && !length) return refuse(unit === "page" ? "invalidTotal" : "invalidLength");
  if (length !== null && reached > length) return refuse("pastEnd");

  const isAtEnd = reached === length;
  return unit === "page"
    ? { ok: true, page: reached, percent: null, totalPages: length, isAtEnd }
    : {
        ok: true,
        page: null,
        percent: null,
        totalPages: null,
        minutes: reached,
        totalMinutes: length,
        isAtEnd,
      };
}

/** Progress, places in shared reads and the ends of sections are compared and stored with two decimals. */
export const roundPercent = (percent: number): number => Math.round(percent * 100) / 100;

/** From 0 to 100, or null when what is known doesn't give a percent. */
export function getProgressPercent({
  page,
  percent,
  totalPages,
  minutes,
  totalMinutes,
}: ProgressUpdate): number | null {
  const share = percent ?? getShare(page, totalPages) ?? getShare(minutes, totalMinutes);
  return share === null ? null : roundPercent(Math.min(Math.max(share, 0), 100));
}

/** A lower place may be a slip. By less than a percent it comes from rounding. */
export const isLowerPlace = (before: number, now: number): boolean => before - now >= 1;

function getShare(
  part: number | null | undefined,
  whole: number | null | undefined,
): number | null {
  // Multiplied first: 29 / 100 * 100 is a little less than 29.
  return whole && typeof part === "number" ? (part * 100) / whole : null;
}

/** The number of pages that progress is measured against: the reader's own goes first. */
export function getProgressTotal(
  progress: { totalPages: number | null; isTotalEstimated: boolean } | null,
  knownPageCount: number | null,
): { totalPages: number | null; isEstimated: boolean } {
  const ownTotal = progress?.isTotalEstimated === false ? progress.totalPages : null;
  const certainTotal = ownTotal ?? knownPageCount;
  return {
    totalPages: certainTotal ?? progress?.totalPages ?? null,
    isEstimated: certainTotal === null,
  };
}

/** Rounded down, since only the last page makes 100%. */
export function formatProgressPercent(percent: number, locale: string): string {
  return new Intl.NumberFormat(locale, { style: "percent", maximumFractionDigits: 0 }).format(
    Math.floor(percent) / 100,
  );
}

export function splitMinutes(minutes: number): { hours: number; minutes: number } {
  const whole = Math.max(Math.floor(minutes), 0);
  return { hours: Math.floor(whole / 60), minutes: whole % 60 };
}

/** 65 minutes are "1:05". */
export function minutesToClock(minutes: number): string {
  const split = splitMinutes(minutes);
  return `${split.hours}:${String(split.minutes).padStart(2, "0")}`;
}
