import type { IsoDay } from "@/ui/days";

/** "goodreads" is the spreadsheet for other services, "full" the document with everything. */
export type ExportKind = "goodreads" | "full";

export function exportFileName(kind: ExportKind, day: IsoDay): string {
  return kind === "goodreads" ? `quillmere-goodreads-${day}.csv` : `quillmere-export-${day}.json`;
}

/** Spreadsheets take the text for UTF-8 by the mark with which it begins. */
export function toCsv(rows: readonly (readonly string[])[]): string {
  const lines = rows.map((row) => `${row.map(quote).join(",")}\r\n`);
  return `\uFEFF${lines.join("")}`;
}

const quote = (cell: string) => `"${cell.replaceAll('"', '""')}"`;
