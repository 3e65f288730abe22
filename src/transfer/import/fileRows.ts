import type { ImportFileRow } from "./importRows";

export const MOST_COUNTED_READS = 50;

/** Reads one row of a file; null when it names no book. */
export type BookReader = (row: readonly string[]) => Omit<ImportFileRow, "rowNumber"> | null;

export interface FileRows {
  rows: ImportFileRow[];
  /** How many rows name no book. */
  skipped: number;
}

/** Adds what a row of the file says. */
export function addRow(file: FileRows, row: readonly string[], readBook: BookReader): void {
  const book = readBook(row);
  if (book) file.rows.push({ rowNumber: file.rows.length + file.skipped + 1, ...book });
  else file.skipped++;
}

/** The first row is the header. */
export function readRows(rows: readonly string[][], readBook: BookReader): FileRows {
  const file: FileRows = { rows: [], skipped: 0 };
  for (const row of rows.slice(1)) addRow(file, row, readBook);
  return file;
}
