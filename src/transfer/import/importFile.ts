/*
 * Turns the text of a CSV export into import rows, or into one reason why it can't be used, and
 * counts what those rows hold. A single generator does the reading: parseImportFile drains it in
 * one go, while readImportFile hands it to runWithPauses. The header decides which service's
 * reader is opened, and the rows after it go through addRow into one shared FileRows.
 * previewImport needs only the finished rows.
 */
import type { IsoDay } from "@/ui/days";

import { runWithPauses } from "../runWithPauses";
import { openCsv } from "./csv";
import { addRow, type FileRows } from "./fileRows";
import { isGoodreadsHeader, openGoodreads } from "./goodreads";
import type { ImportFileRow, ImportSource } from "./importRows";
import { isStoryGraphHeader, openStoryGraph } from "./storyGraph";

/**
 * Compared with text.length, so it limits UTF-16 code units, not bytes: 10 * 1024 * 1024 =
 * 10,485,760.
 */
export const MAX_IMPORT_FILE_LENGTH = 10 * 1024 * 1024;
/**
 * Rows after the header, counted before addRow sees them. Row 10,000 is still read; row 10,001
 * refuses the whole file.
 */
export const MAX_IMPORT_ROWS = 10_000;
export const IMPORT_BATCH_SIZE = 200;

export interface ParsedImportFile extends FileRows {
  source: ImportSource;
}

export type ImportFileProblem =
  "tooLarge" | "empty" | "unrecognized" | "wrongSource" | "tooManyRows";

export type ImportFileResult =
  | ({ ok: true } & ParsedImportFile)
  | { ok: false; problem: Exclude<ImportFileProblem, "wrongSource"> }
  /** With the source that the file comes from. */
  | { ok: false; problem: "wrongSource"; source: ImportSource };

/** Reads an export of the chosen source, or says why it can't be imported. */
export function parseImportFile(
  text: string,
  source: ImportSource,
  today: IsoDay,
): ImportFileResult {
  const steps = readInSteps(text, source, today);
  // The yields carry no value and are only places to pause, so they are passed over until the
  // generator returns its result.
  for (;;) {
    const step = steps.next();
    if (step.done) return step.value;
  }
}

/** The same, while the page can move: a phone may read a large file for seconds. */
export function readImportFile(
  text: string,
  source: ImportSource,
  today: IsoDay,
): Promise<ImportFileResult> {
  return runWithPauses(readInSteps(text, source, today));
}

const ROWS_IN_STEP = 10;

function* readInSteps(
  text: string,
  chosen: ImportSource,
  today: IsoDay,
): Generator<undefined, ImportFileResult> {
  if (text.length > MAX_IMPORT_FILE_LENGTH) return { ok: false, problem: "tooLarge" };

  // nextRow moves on with each call, so the header has to be taken before the first book.
  const nextRow = openCsv(text);
  const [header, first] = [nextRow(), nextRow()];
  // Checked before the source: a header without rows is "empty", even when no known service writes
  // such a header.
  if (!header || !first) return { ok: false, problem: "empty" };
  const source = recognize(header);
  if (!source) return { ok: false, problem: "unrecognized" };
  // Hands back the recognized source, not the chosen one, so that the caller can name it.
  if (source !== chosen) return { ok: false, problem: "wrongSource", source };

  const readBook = (source === "goodreads" ? openGoodreads : openStoryGraph)(header, today);
  const file: FileRows = { rows: [], skipped: 0 };
  let count = 0;
  // Starts from the row already taken above, which nextRow won't give again.
  for (let row: string[] | null = first; row; row = nextRow()) {
    if (++count > MAX_IMPORT_ROWS) return { ok: false, problem: "tooManyRows" };
    addRow(file, row, readBook);
    // A file of 25 rows yields after rows 10 and 20.
    if (count % ROWS_IN_STEP === 0) yield;
  }
  // There were rows, but addRow kept none of them.
  if (file.rows.length === 0) return { ok: false, problem: "empty" };
  return { ok: true, source, ...file };
}

/**
 * Goodreads is asked first, so it wins if a header passes both checks.
 */
function recognize(header: readonly string[]): ImportSource | null {
  if (isGoodreadsHeader(header)) return "goodreads";
  return isStoryGraphHeader(header) ? "storygraph" : null;
}

export interface ImportPreview {
  total: number;
  read: number;
  reading: number;
  toRead: number;
  didNotFinish: number;
  /** On shelves that only the other service has. */
  other: number;
  rated: number;
  reviews: number;
  notes: number;
  owned: number;
}

/**
 * The four shelves and "other" add up to total, as a row has one shelf or null. The remaining
 * counts overlap: a rated, owned book on the "read" shelf adds one to each of read, rated and
 * owned.
 */
export function previewImport(rows: readonly ImportFileRow[]): ImportPreview {
  const count = (isCounted: (fields: ImportFileRow["fields"]) => boolean) =>
    rows.filter(({ fields }) => isCounted(fields)).length;
  return {
    total: rows.length,
    read: count(({ shelf }) => shelf === "read"),
    reading: count(({ shelf }) => shelf === "reading"),
    toRead: count(({ shelf }) => shelf === "to_read"),
    didNotFinish: count(({ shelf }) => shelf === "did_not_finish"),
    other: count(({ shelf }) => shelf === null),
    rated: count(({ rating }) => rating !== null),
    reviews: count(({ review }) => review !== null),
    notes: count(({ notes }) => notes !== null),
    owned: count(({ owned }) => owned),
  };
}
