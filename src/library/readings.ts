import { changedRow, dataAs, dataOf, requireUserId } from "@/backend/calls";
import { supabase } from "@/backend/client";
import type { IsoDay } from "@/ui/days";
import type { DatePrecision, PartialDay } from "@/ui/partialDay";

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

interface ReadingRow {
  id: string;
  started_on: IsoDay | null;
  started_on_precision: DatePrecision;
  finished_on: IsoDay | null;
  finished_on_precision: DatePrecision;
  stopped_on: IsoDay | null;
  is_finished_undated: boolean;
}

function toReading(row: ReadingRow): Reading {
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

/** The signed-in reader's reads of the book: the open one, then by their end, undated finishes last. */
export async function getReadingHistory(workId: string): Promise<Reading[]> {
  const userId = await requireUserId();
  const reply = await supabase
    .from("readings")
    .select(
      "id,started_on,started_on_precision,finished_on,finished_on_precision,stopped_on,is_finished_undated",
    )
    .eq("user_id", userId)
    .eq("work_id", workId)
    .order("ended_on", { ascending: false, nullsFirst: false })
    .order("created_at", { ascending: false })
    .order("id");
  return dataAs<ReadingRow[]>(reply).map(toReading);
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
