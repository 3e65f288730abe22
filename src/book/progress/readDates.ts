import i18n from "@/backend/i18n";
import type { Reading } from "@/library/readings";
import { type IsoDay, todayIsoDay } from "@/ui/days";
import {
  type DateParts,
  endsBeforeStart,
  type PartialDay,
  readDateParts,
  toDateParts,
  toPartialDay,
} from "@/ui/partialDay";

/** The start and the finish of a read while they are being typed. */
export interface TypedReadDates {
  started: DateParts;
  finished: DateParts;
}

export function toTypedReadDates(read: Reading | undefined): TypedReadDates {
  return {
    started: toDateParts(toPartialDay(read?.startedOn, read?.startedPrecision)),
    finished: toDateParts(toPartialDay(read?.finishedOn, read?.finishedPrecision)),
  };
}

interface ReadDateRules {
  needsFinish: boolean;
  stoppedOn?: IsoDay | null;
}

/** The dates to save. Throws what the reader has to change when they can't be. */
export function readTypedDates(
  typed: TypedReadDates,
  { needsFinish, stoppedOn }: ReadDateRules,
): { startedOn: PartialDay | null; finishedOn: PartialDay | null } {
  const startedOn = readTypedDate(typed.started);
  const finishedOn = readTypedDate(typed.finished);
  if (needsFinish && !finishedOn) throw new Error(i18n.t("dates.finishNeeded"));
  const endedOn = stoppedOn ? toPartialDay(stoppedOn, "day") : finishedOn;
  if (endsBeforeStart(startedOn, endedOn)) throw new Error(i18n.t("book.dates.endBeforeStart"));
  return { startedOn, finishedOn };
}

function readTypedDate(parts: DateParts): PartialDay | null {
  const typed = readDateParts(parts, todayIsoDay());
  if (typed.kind === "invalid") throw new Error(i18n.t(`dates.problems.${typed.problem}`));
  return typed.kind === "valid" ? typed.value : null;
}
