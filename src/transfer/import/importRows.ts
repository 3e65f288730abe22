import type { BookFormat } from "@/library/formats";
import type { IsoDay } from "@/ui/days";

export const IMPORT_SOURCES = ["goodreads", "storygraph"] as const;
export type ImportSource = (typeof IMPORT_SOURCES)[number];

export const IMPORT_SHELVES = ["read", "reading", "to_read", "did_not_finish"] as const;
/** Where the file puts a book. */
export type ImportShelf = (typeof IMPORT_SHELVES)[number];

/** One read of a book, of which at least one day is known. */
export interface ImportRead {
  startedOn: IsoDay | null;
  endedOn: IsoDay | null;
}

/** What the file says of a book beside its name. */
export interface ImportRowFields {
  shelf: ImportShelf | null;
  reads: ImportRead[];
  readCount: number;
  rating: number | null;
  review: string | null;
  hasSpoilers: boolean;
  notes: string | null;
  owned: boolean;
  format: BookFormat | null;
  tags: string[];
}

/** One book of the file, as it is sent. */
export interface ImportFileRow {
  /** Its place among the file's rows, from 1. */
  rowNumber: number;
  /** The service's own id of the book. */
  externalId: string | null;
  title: string;
  author: string | null;
  isbn13: string | null;
  isbn10: string | null;
  fields: ImportRowFields;
}
