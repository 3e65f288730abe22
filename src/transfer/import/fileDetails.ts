import { dayOrNull, isRecord, listOf, nonEmptyText } from "@/backend/readers";
import { type BookFormat, toBookFormat } from "@/library/formats";
import type { IsoDay } from "@/ui/days";

import { MOST_COUNTED_READS } from "./fileRows";
import { IMPORT_SHELVES, type ImportShelf } from "./importRows";

/** What the file said of a book, to compare with the books that it may be. */
export interface ImportFileDetails {
  isbn: string | null;
  shelf: ImportShelf | null;
  lastRead: { kind: "ended" | "started"; on: IsoDay } | null;
  readCount: number;
  rating: number | null;
  format: BookFormat | null;
  isOwned: boolean;
  review: string | null;
}

export function readFileDetails(
  storedFields: unknown,
  isbn13: string | null,
  isbn10: string | null,
): ImportFileDetails {
  const fields = isRecord(storedFields) ? storedFields : {};
  const { readCount, rating } = fields;
  const isCount = typeof readCount === "number" && Number.isInteger(readCount) && readCount > 0;
  const isRating = typeof rating === "number" && rating > 0 && rating <= 5;
  return {
    isbn: isbn13 ?? isbn10,
    shelf: IMPORT_SHELVES.find((shelf) => shelf === fields.shelf) ?? null,
    lastRead: findLastRead(fields.reads),
    readCount: isCount ? Math.min(readCount, MOST_COUNTED_READS) : 0,
    rating: isRating ? rating : null,
    format: toBookFormat(fields.format),
    isOwned: fields.owned === true,
    review: nonEmptyText(fields.review),
  };
}

function findLastRead(reads: unknown): ImportFileDetails["lastRead"] {
  const latest = (key: "startedOn" | "endedOn") =>
    listOf(reads, (read) => dayOrNull(isRecord(read) ? read[key] : null))
      .sort()
      .at(-1);
  const [ended, started] = [latest("endedOn"), latest("startedOn")];
  if (ended) return { kind: "ended", on: ended };
  return started ? { kind: "started", on: started } : null;
}
