import type { IsoDay } from "@/ui/days";

import {
  cleanAuthor,
  cleanExternalId,
  cleanNotes,
  cleanReads,
  cleanReview,
  cleanTitle,
  readDate,
  readFormat,
  readIsbn,
  readNumber,
  readRating,
  readTags,
  stripHtml,
} from "./cells";
import { columnNames, makeColumnReader } from "./columns";
import { type BookReader, type FileRows, MOST_COUNTED_READS, readRows } from "./fileRows";
import type { ImportShelf } from "./importRows";

export function isGoodreadsHeader(header: readonly string[]): boolean {
  const names = columnNames(header);
  return ["book id", "exclusive shelf", "title"].every((name) => names.includes(name));
}

const SHELVES = new Map<string, ImportShelf>([
  ["read", "read"],
  ["currently-reading", "reading"],
  ["to-read", "to_read"],
  ["did-not-finish", "did_not_finish"],
  ["dnf", "did_not_finish"],
  ["abandoned", "did_not_finish"],
]);

export function parseGoodreads(rows: readonly string[][], today: IsoDay): FileRows {
  return readRows(rows, openGoodreads(rows[0] ?? [], today));
}

export function openGoodreads(header: readonly string[], today: IsoDay): BookReader {
  const read = makeColumnReader(header);
  return (row) => {
    const title = cleanTitle(read(row, "Title"));
    if (title === null) return null;

    const exclusiveShelf = read(row, "Exclusive Shelf")?.trim().toLowerCase() ?? "";
    const shelf = SHELVES.get(exclusiveShelf) ?? null;
    const endedOn = shelf === "to_read" ? null : readDate(read(row, "Date Read"), today);
    const isbn = readIsbn(read(row, "ISBN13"));
    return {
      externalId: cleanExternalId(read(row, "Book Id")),
      title,
      author: cleanAuthor(read(row, "Author")),
      ...(isbn.isbn13 ? isbn : readIsbn(read(row, "ISBN"))),
      fields: {
        shelf,
        reads: cleanReads([{ startedOn: null, endedOn }]),
        readCount: Math.min(readNumber(read(row, "Read Count")) ?? 0, MOST_COUNTED_READS),
        rating: readRating(read(row, "My Rating")),
        review: cleanReview(stripHtml(read(row, "My Review"))),
        hasSpoilers: read(row, "Spoiler")?.trim().toLowerCase() === "true",
        notes: cleanNotes(stripHtml(read(row, "Private Notes"))),
        owned: (readNumber(read(row, "Owned Copies")) ?? 0) > 0,
        format: readFormat(read(row, "Binding")),
        tags: readTags(read(row, "Bookshelves"), [
          exclusiveShelf,
          "read",
          "currently-reading",
          "to-read",
        ]),
      },
    };
  };
}
