/*
 * Reads the catalog's gaps, the rejected matches and the counts of both through the backend's RPC
 * functions. The replies are treated as unknown: each row passes through a converter that checks
 * its fields, renames them and fills in defaults. Both converters use toBook for the part about
 * the catalog's own book. The lists come in pages, with the number of rows already loaded as the
 * offset.
 */
import { callRpc } from "@/backend/calls";
import { isRecord, listOf, numberFrom, textOrNull } from "@/backend/readers";

/**
 * Both the limit that is asked for and the screen's test for a further page. If the backend gave
 * fewer rows than this per call, the list would end after its first page.
 */
export const CATALOG_GAP_PAGE_SIZE = 50;

/** What the catalog holds for an ISBN now. */
export interface CatalogBookRef {
  workId: string;
  title: string;
  source: string;
  status: string;
}

/** An ISBN that readers looked up and Open Library didn't have. */
export interface CatalogGap {
  isbn13: string;
  lookupCount: number;
  firstSeenAt: string;
  lastSeenAt: string;
  /** Of the backend's own later look-ups. */
  lastResult: string | null;
  resolvedAt: string | null;
  wasTurnedDown: boolean;
  book: CatalogBookRef | null;
}

/** What Open Library offered for an ISBN, and readers said was wrong. */
export interface RejectedMatch {
  isbn13: string;
  openLibraryEditionId: string;
  reason: "wrong_details" | "different_book";
  rejectCount: number;
  lastRejectedAt: string;
  book: CatalogBookRef | null;
}

export async function getCatalogGaps(isFilledIncluded: boolean, offset = 0): Promise<CatalogGap[]> {
  const rows = await callRpc("get_catalog_gaps", {
    p_include_resolved: isFilledIncluded,
    p_limit: CATALOG_GAP_PAGE_SIZE,
    p_offset: offset,
  });
  return listOf(rows, toCatalogGap);
}

export async function getRejectedMatches(offset = 0): Promise<RejectedMatch[]> {
  const rows = await callRpc("get_rejected_book_matches", {
    p_limit: CATALOG_GAP_PAGE_SIZE,
    p_offset: offset,
  });
  return listOf(rows, toRejectedMatch);
}

export async function getCatalogGapCounts(): Promise<{ missing: number; turnedDown: number }> {
  const counts = await callRpc("get_catalog_gap_counts");
  // A reply that is no record, or a count that can't be read, gives 0 and not an error.
  const count = (name: string) => (isRecord(counts) ? (numberFrom(counts[name]) ?? 0) : 0);
  return { missing: count("missing"), turnedDown: count("turnedDown") };
}

function toCatalogGap(row: unknown): CatalogGap | null {
  if (!isRecord(row)) return null;
  const { isbn_13: isbn13, last_seen_at: lastSeenAt } = row;
  // The ISBN is the row's key in the list and the date is formatted for display, so a row without
  // either is given up as null. Other fields have a fallback.
  if (typeof isbn13 !== "string" || typeof lastSeenAt !== "string") return null;
  return {
    isbn13,
    lookupCount: numberFrom(row.lookup_count) ?? 0,
    firstSeenAt: textOrNull(row.first_seen_at) ?? "",
    lastSeenAt,
    lastResult: textOrNull(row.last_result),
    resolvedAt: textOrNull(row.resolved_at),
    wasTurnedDown: row.was_turned_down === true,
    book: toBook(row),
  };
}

function toRejectedMatch(row: unknown): RejectedMatch | null {
  if (!isRecord(row)) return null;
  const { isbn_13: isbn13, last_rejected_at: lastRejectedAt } = row;
  if (typeof isbn13 !== "string" || typeof lastRejectedAt !== "string") return null;
  // Any reason but "wrong_details", even a missing one, becomes "different_book", which keeps the
  // value within the two that have a text.
  return {
    isbn13,
    openLibraryEditionId: textOrNull(row.open_library_edition_id) ?? "",
    reason: row.reason === "wrong_details" ? "wrong_details" : "different_book",
    rejectCount: numberFrom(row.reject_count) ?? 0,
    lastRejectedAt,
    book: toBook(row),
  };
}

function toBook(row: Record<string, unknown>): CatalogBookRef | null {
  // The book's columns lie flat in the same row, and work_id alone decides whether there is a
  // book. Its other texts may be missing and are then empty.
  if (typeof row.work_id !== "string") return null;
  return {
    workId: row.work_id,
    title: textOrNull(row.title) ?? "",
    source: textOrNull(row.source) ?? "",
    status: textOrNull(row.status) ?? "",
  };
}
