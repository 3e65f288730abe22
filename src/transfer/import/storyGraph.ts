import type { IsoDay } from "@/ui/days";

import {
  cleanAuthor,
  cleanExternalId,
  cleanReads,
  cleanReview,
  cleanTitle,
  readDate,
  readFormat,
  readIsbn,
  readNumber,
  readRating,
  readStoryGraphDates,
  readTags,
  stripHtml,
} from "./cells";
import { columnNames, makeColumnReader } from "./columns";
import { type BookReader, type FileRows, MOST_COUNTED_READS, readRows } from "./fileRows";
import type { ImportShelf } from "./importRows";

export function isStoryGraphHeader(header: readonly string[]): boolean {
  const names = columnNames(header);
  const has = (name: string) => names.includes(name);
  return has("title") && has("read status") && (has("isbn/uid") || has("star rating"));
}

const SHELVES = new Map<string, ImportShelf>([
  ["read", "read"],
  ["currently-reading", "reading"],
  ["paused", "reading"],
  ["to-read", "to_read"],
  ["did-not-finish", "did_not_finish"],
]);

export function parseStoryGraph(rows: readonly string[][], today: IsoDay): FileRows {
  return readRows(rows, openStoryGraph(rows[0] ?? [], today));
}

export function openStoryGraph(header: readonly string[], today: IsoDay): BookReader {
  const read = makeColumnReader(header);

  const readReads = (row: readonly string[]) => {
    const reads = readStoryGraphDates(read(row, "Dates Read"), today);
    if (reads.length > 0) return cleanReads(reads);
    return cleanReads([{ startedOn: null, endedOn: readDate(read(row, "Last Date Read"), today) }]);
  };

  return (row) => {
    const title = cleanTitle(read(row, "Title"));
    if (title === null) return null;

    const shelf = SHELVES.get(read(row, "Read Status")?.trim().toLowerCase() ?? "") ?? null;
    const number = read(row, "ISBN/UID");
    const [author] = read(row, "Authors", "Author(s)", "Author")?.split(",") ?? [];
    const owned = read(row, "Owned?", "Owned")?.trim().toLowerCase();
    return {
      externalId: cleanExternalId(number),
      title,
      author: cleanAuthor(author),
      ...readIsbn(number),
      fields: {
        shelf,
        reads: shelf === "to_read" ? [] : readReads(row),
        readCount: Math.min(readNumber(read(row, "Read Count")) ?? 0, MOST_COUNTED_READS),
        rating: readRating(read(row, "Star Rating")),
        review: cleanReview(stripHtml(read(row, "Review"))),
        hasSpoilers: false,
        notes: null,
        owned: owned === "yes" || owned === "true",
        format: readFormat(read(row, "Format")),
        tags: readTags(read(row, "Tags")),
      },
    };
  };
}
