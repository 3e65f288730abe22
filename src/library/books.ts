/*
 * Defines the book that the library's lists work with and the row it is made from. The mapping
 * renames fields from snake case and has toReadingStatus turn the row's loose status into a
 * ReadingStatus.
 */
import type { IsoDay } from "@/ui/days";
import type { DatePrecision } from "@/ui/partialDay";

import { type ReadingStatus, toReadingStatus } from "./readingStatus";

/** A book as the lists of a library show it. Each list fills the optional fields that it is about. */
export interface LibraryBook {
  workId: string;
  title: string;
  authors: string[];
  coverUrl: string | null;
  status: ReadingStatus;
  copyCount?: number;
  isSaved?: boolean;
  wantsToOwn?: boolean;
  lastFinishedOn?: IsoDay | null;
  lastFinishedPrecision?: DatePrecision;
  timesFinished?: number;
  lastStoppedOn?: IsoDay | null;
}

/**
 * Status is a plain string or null here, so a row has to pass through toLibraryBook before code
 * can rely on a ReadingStatus.
 */
export interface LibraryBookRow {
  work_id: string;
  title: string;
  authors: string[];
  cover_url: string | null;
  status: string | null;
  copy_count?: number;
  is_saved?: boolean;
  wants_to_own?: boolean;
  last_finished_on?: IsoDay | null;
  last_finished_precision?: DatePrecision;
  times_finished?: number;
  last_stopped_on?: IsoDay | null;
}

/**
 * Optional columns that a row lacks stay undefined, which keeps them distinct from a null day;
 * only the cover falls back to null.
 */
export function toLibraryBook(row: LibraryBookRow): LibraryBook {
  return {
    workId: row.work_id,
    title: row.title,
    authors: row.authors,
    coverUrl: row.cover_url ?? null,
    status: toReadingStatus(row.status),
    copyCount: row.copy_count,
    isSaved: row.is_saved,
    wantsToOwn: row.wants_to_own,
    lastFinishedOn: row.last_finished_on,
    lastFinishedPrecision: row.last_finished_precision,
    timesFinished: row.times_finished,
    lastStoppedOn: row.last_stopped_on,
  };
}
