import i18n from "@/backend/i18n";
import type { ProgressEntry, ReadingProgress } from "@/library/progress";
import { minutesToClock, parseProgressInput, type ProgressUnit } from "@/library/progressRules";
import type { TextFieldProps } from "@/ui/TextField";

/** How far the reader is, as it is typed. */
export interface ProgressForm {
  unit: ProgressUnit;
  value: string;
  total: string;
}

export const PROGRESS_KEYBOARDS = {
  page: "number-pad",
  percent: "decimal-pad",
  // Android's number pads have no colon.
  time: "visible-password",
} as const satisfies Record<ProgressUnit, TextFieldProps["keyboardType"]>;

type ProgressValue = Pick<ProgressEntry, "page" | "percent" | "minutes">;

/** What the reader reads in, by what they logged. */
export function getProgressUnit({ minutes, percent }: ProgressValue): ProgressUnit {
  if (minutes !== null) return "time";
  return percent === null ? "page" : "percent";
}

export function toProgressInput({ page, percent, minutes }: ProgressValue): string {
  return minutes === null ? String(percent ?? page ?? "") : minutesToClock(minutes);
}

/** The total that the reader needn't type again. */
export function toTotalInput(
  unit: ProgressUnit,
  progress: ReadingProgress | null,
  totalPages: number | null,
): string {
  if (unit !== "time") return totalPages ? String(totalPages) : "";
  return progress?.totalMinutes ? minutesToClock(progress.totalMinutes) : "";
}

/** The typed progress. Throws what the reader has to change when it is none. */
export function readProgressForm({ unit, value, total }: ProgressForm) {
  const typed = parseProgressInput(unit, value, total);
  if (typed.ok) return typed;
  const isPastEndOfAudio = unit === "time" && typed.error === "pastEnd";
  throw new Error(i18n.t(`book.progress.errors.${isPastEndOfAudio ? "pastEndTime" : typed.error}`));
}
