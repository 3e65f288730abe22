import { changedRow, dataAs, dataOf, requireUserId } from "@/backend/calls";
import { supabase } from "@/backend/client";
import type { IsoDay } from "@/ui/days";
import type { DatePrecision, PartialDay } from "@/ui/partialDay";

import type { Sortable } from "./ownRow";
import type { ReadingStatus } from "./readingStatus";

/** One read of a book, from its start to its end. Statuses make reads; readers correct their dates. */
export interface Reading {
  id: string;
  startedOn: IsoDay | null;
  startedPrecision: DatePrecision;
  finishedOn: IsoDay | null;
  finishedPrecision: DatePrecision;
  stoppedOn: IsoDay | null;
  /** Finished, but nobody remembers when. */
  isFinishedUndated: boolean;
}

/** What changes about a read's dates: null clears a date, a missing key leaves it. */
export interface ReadingDatesPatch {
  startedOn?: PartialDay | null;
  finishedOn?: PartialDay | null;
  stoppedOn?: IsoDay | null;
}

/** What to select of a read for `toReading`. */
export const READING_COLUMNS =
  "id,started_on,started_on_precision,finished_on,finished_on_precision,stopped_on,is_finished_undated";

export interface ReadingRow {
  id: string;
  started_on: IsoDay | null;
  started_on_precision: DatePrecision;
  finished_on: IsoDay | null;
  finished_on_precision: DatePrecision;
  stopped_on: IsoDay | null;
  is_finished_undated: boolean;
}

export function toReading(row: ReadingRow): Reading {
  return {
    id: row.id,
    startedOn: row.started_on,
    startedPrecision: row.started_on_precision,
    finishedOn: row.finished_on,
    finishedPrecision: row.finished_on_precision,
    stoppedOn: row.stopped_on,
    isFinishedUndated: row.is_finished_undated,
  };
}

export function isOpenRead(reading: Reading): boolean {
  return !reading.finishedOn && !reading.stoppedOn && !reading.isFinishedUndated;
}

/** The open one first, then by their end, undated finishes last. */
export function orderReadings<Query extends Sortable<Query>>(
  readings: Query,
  referencedTable?: "readings",
): Query {
  return readings
    .order("ended_on", { ascending: false, nullsFirst: false, referencedTable })
    .order("created_at", { ascending: false, referencedTable })
    .order("id", { referencedTable });
}

/** The signed-in reader's reads of the book. */
export async function getReadingHistory(workId: string): Promise<Reading[]> {
  const userId = await requireUserId();
  const readings = supabase
    .from("readings")
    .select(READING_COLUMNS)
    .eq("user_id", userId)
    .eq("work_id", workId);
  return dataAs<ReadingRow[]>(await orderReadings(readings)).map(toReading);
}

export async function updateReadingDates(
  readingId: string,
  { startedOn, finishedOn, stoppedOn }: ReadingDatesPatch,
): Promise<void> {
  const changes = {
    ...(startedOn !== undefined && {
      started_on: startedOn?.on ?? null,
      started_on_precision: startedOn?.precision ?? "day",
    }),
    ...(finishedOn !== undefined && {
      finished_on: finishedOn?.on ?? null,
      finished_on_precision: finishedOn?.precision ?? "day",
    }),
    ...(stoppedOn !== undefined && { stopped_on: stoppedOn }),
  };
  if (Object.keys(changes).length === 0) return;
  changedRow(await supabase.from("readings").update(changes).eq("id", readingId).select("id"));
}

/** One that is gone already is what was wanted. */
export async function deleteReading(readingId: string): Promise<void> {
  dataOf(await supabase.from("readings").delete().eq("id", readingId));
}

/**
 * Marking a book as finished that wasn't started makes one read. To undo it, that read is deleted
 * and then the old status set. Null when more has changed than that.
 */
export function planFinishUndo(
  statusBefore: ReadingStatus,
  readsBefore: readonly Reading[],
  readsAfter: readonly Reading[],
): { readingId: string } | null {
  if (statusBefore !== "not_started") return null;
  const known = new Set(readsBefore.map((reading) => reading.id));
  const [added, ...others] = readsAfter.filter((reading) => !known.has(reading.id));
  return added && others.length === 0 ? { readingId: added.id } : null;
}
