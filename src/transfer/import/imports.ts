import { toBatches } from "@/backend/batches";
import { callRpc, dataOf, FunctionError, invokeFunction } from "@/backend/calls";
import { supabase } from "@/backend/client";
import { isUnanswered } from "@/backend/errors";
import i18n from "@/backend/i18n";
import { isRecord, listOf, numberFrom, textOrNull } from "@/backend/readers";

import { type ImportFileDetails, readFileDetails } from "./fileDetails";
import { IMPORT_BATCH_SIZE } from "./importFile";
import type { ImportFileRow, ImportSource } from "./importRows";

// An import lives on the backend: rows are sent, matched with the catalog pass by pass, looked through by
// the reader and added. It can be taken back until it expires. One that nobody goes on with expires too.

const IMPORT_STATUSES = [
  "uploading",
  "matching",
  "reviewing",
  "completed",
  "cancelled",
  "undone",
  "expired",
] as const;
export type ImportStatus = (typeof IMPORT_STATUSES)[number];

export interface LibraryImport {
  id: string;
  source: ImportSource;
  status: ImportStatus;
  rowCount: number;
  createdAt: string;
  /** Until when a completed import can be undone. */
  expiresAt: string | null;
}

export interface ImportOptions {
  /** Stars are kept where only the reader sees them. */
  ratings: "ignore";
  reviews: "reviews" | "notes" | "skip";
  notes: "notes" | "skip";
}

export interface ImportMatchResult {
  status: ImportStatus | "missing";
  /** Rows that this pass has dealt with. */
  processed: number;
  /** The outside source of books needs a pause. */
  isWaiting: boolean;
  isOverDailyLimit: boolean;
}

const SUMMARY_COUNTS = [
  // where the rows stand
  "pending",
  "matched",
  "needsReview",
  "notFound",
  "skipped",
  "applied",
  "failed",
  // what adding the matched ones brings
  "finished",
  "reading",
  "didNotFinish",
  "saved",
  "owned",
  "reviews",
  "notes",
  "alreadyInLibrary",
] as const;
export type ImportSummary = Record<(typeof SUMMARY_COUNTS)[number], number>;

export interface ImportReviewRow {
  id: number;
  title: string;
  author: string | null;
  status: "needs_review" | "not_found" | "failed";
  candidates: ImportCandidate[];
  fromFile: ImportFileDetails;
}

/** A book of Open Library that a row may mean. */
export interface ImportCandidate {
  olWorkId: string;
  title: string;
  authors: string[];
  year: number | null;
  coverUrl: string | null;
  editionCount: number | null;
  pageCount: number | null;
}

export interface ImportApplyResult {
  applied: number;
  failed: number;
}

type ImportErrorCode =
  "in_progress" | "rate_limited" | "unavailable" | "daily_limit" | "busy" | "failed";

export class ImportRequestError extends Error {
  constructor(
    readonly code: ImportErrorCode,
    options?: ErrorOptions,
  ) {
    super(code, options);
    this.name = "ImportRequestError";
  }
}

/** What a reader is told of anything that an import ran into. */
export function getImportErrorText(error: unknown): string {
  const code = error instanceof ImportRequestError ? error.code : "failed";
  return i18n.t(`imports.errors.${code}`);
}

/** The newest import, while there is something to do with it or to tell of it. */
export async function getCurrentImport(): Promise<LibraryImport | null> {
  const newest = supabase
    .from("library_imports")
    .select("id,source,status,row_count,created_at,expires_at")
    .order("created_at", { ascending: false })
    .limit(1);
  const [row] = await request(async () => dataOf(await newest));
  const found = row ? toLibraryImport(row) : null;
  return found && isCurrent(found) ? found : null;
}

function isCurrent({ status, expiresAt }: LibraryImport): boolean {
  if (status === "completed") return expiresAt !== null && Date.parse(expiresAt) > Date.now();
  return status !== "cancelled" && status !== "undone";
}

/** Answers the new import's id. */
export async function startImport(source: ImportSource, options: ImportOptions): Promise<string> {
  try {
    const id: unknown = await request(() =>
      callRpc("start_library_import", { p_source: source, p_options: { ...options } }),
    );
    if (typeof id === "string") return id;
  } catch (error) {
    const begunId = await findBegunImport(source, options).catch(() => null);
    if (begunId) return begunId;
    throw error;
  }
  throw new ImportRequestError("failed");
}

/** The import of an earlier try whose answer was lost: nothing has been sent for it yet. */
async function findBegunImport(
  source: ImportSource,
  { reviews, notes }: ImportOptions,
): Promise<string | null> {
  const begun = supabase
    .from("library_imports")
    .select("id,options,library_import_rows(id)")
    .eq("status", "uploading")
    .eq("source", source)
    .limit(1, { referencedTable: "library_import_rows" });
  const [found] = dataOf(await begun);
  const options = isRecord(found?.options) ? found.options : {};
  const isSame = options.reviews === reviews && options.notes === notes;
  return found?.library_import_rows.length === 0 && isSame ? found.id : null;
}

export async function uploadRows(
  importId: string,
  rows: readonly ImportFileRow[],
  onProgress: (sent: number) => void,
): Promise<void> {
  let sent = 0;
  for (const batch of toBatches(rows, IMPORT_BATCH_SIZE)) {
    // The rows are plain JSON, which their interfaces can't say.
    const p_rows = batch as unknown as never;
    await sendSurely(() => callRpc("add_library_import_rows", { p_import_id: importId, p_rows }));
    sent += batch.length;
    onProgress(sent);
  }
  await sendSurely(() => callRpc("finish_library_import_upload", { p_import_id: importId }));
}

const PAUSES_MS = [1000, 4000];

/**
 * For what may arrive twice. A phone loses its connection for a moment now and then, and an upload that
 * breaks off has to begin anew.
 */
async function sendSurely(send: () => Promise<unknown>): Promise<void> {
  for (const pause of PAUSES_MS) {
    try {
      await send();
      return;
    } catch (error) {
      if (!isUnanswered(error)) throw toRequestError(error);
      await new Promise((resolve) => setTimeout(resolve, pause));
    }
  }
  await request(send);
}

/** One pass of matching. The next may follow at once, unless this one says to wait. */
export async function matchNextRows(importId: string): Promise<ImportMatchResult> {
  const reply = await invokeProcess({ importId });
  return {
    status: IMPORT_STATUSES.find((status) => status === reply.status) ?? "missing",
    processed: numberFrom(reply.processed) ?? 0,
    isWaiting: reply.isWaiting === true,
    isOverDailyLimit: reply.isOverDailyLimit === true,
  };
}

export async function chooseCandidate(
  importId: string,
  rowId: number,
  olWorkId: string,
): Promise<void> {
  await invokeProcess({ action: "choose", importId, rowId, olWorkId });
}

export async function getImportSummary(importId: string): Promise<ImportSummary> {
  const reply: unknown = await request(() =>
    callRpc("get_library_import_summary", { p_import_id: importId }),
  );
  if (!isRecord(reply)) throw new ImportRequestError("failed");
  const counts = SUMMARY_COUNTS.map((name) => [name, numberFrom(reply[name]) ?? 0]);
  return Object.fromEntries(counts) as ImportSummary;
}

export const REVIEW_PAGE_SIZE = 20;

/** Rows that need their reader. Those settled meanwhile are gone from the pages that follow. */
export async function getReviewRows(importId: string, page: number): Promise<ImportReviewRow[]> {
  const first = page * REVIEW_PAGE_SIZE;
  const rows = supabase
    .from("library_import_rows")
    .select("id,title,author,status,candidates,isbn_13,isbn_10,fields")
    .eq("import_id", importId)
    .in("status", ["needs_review", "not_found", "failed"])
    .order("status")
    .order("row_number")
    .range(first, first + REVIEW_PAGE_SIZE - 1);
  return (await request(async () => dataOf(await rows))).map(toReviewRow);
}

export async function skipRow(rowId: number): Promise<void> {
  const row = { p_row_id: rowId, p_work_id: null };
  await request(() => callRpc("resolve_library_import_row", row));
}

export async function skipRemainingRows(importId: string): Promise<void> {
  await request(() => callRpc("skip_library_import_rows", { p_import_id: importId }));
}

/** Adds all matched rows to the library. What was added stays when a later call fails. */
export async function applyImport(
  importId: string,
  onProgress: (applied: number) => void,
): Promise<ImportApplyResult> {
  const total = { applied: 0, failed: 0 };
  for (;;) {
    const reply: unknown = await request(() =>
      callRpc("apply_library_import", { p_import_id: importId, p_limit: 100 }),
    );
    if (!isRecord(reply)) throw new ImportRequestError("failed");
    const applied = numberFrom(reply.applied) ?? 0;
    const failed = numberFrom(reply.failed) ?? 0;
    total.applied += applied;
    total.failed += failed;
    onProgress(total.applied);
    if (!reply.remaining || applied + failed === 0) return total;
  }
}

export async function undoImport(importId: string): Promise<void> {
  await request(() => callRpc("undo_library_import", { p_import_id: importId }));
}

export async function cancelImport(importId: string): Promise<void> {
  await request(() => callRpc("cancel_library_import", { p_import_id: importId }));
}

function toLibraryImport(row: Record<string, unknown>): LibraryImport {
  return {
    id: String(row.id),
    source: row.source === "storygraph" ? "storygraph" : "goodreads",
    status: IMPORT_STATUSES.find((status) => status === row.status) ?? "cancelled",
    rowCount: numberFrom(row.row_count) ?? 0,
    createdAt: String(row.created_at),
    expiresAt: textOrNull(row.expires_at),
  };
}

function toReviewRow(row: Record<string, unknown>): ImportReviewRow {
  const { status } = row;
  return {
    id: Number(row.id),
    title: String(row.title),
    author: textOrNull(row.author),
    status: status === "not_found" || status === "failed" ? status : "needs_review",
    candidates: listOf(row.candidates, toCandidate),
    fromFile: readFileDetails(row.fields, textOrNull(row.isbn_13), textOrNull(row.isbn_10)),
  };
}

function toCandidate(value: unknown): ImportCandidate | null {
  if (!isRecord(value)) return null;
  const { olWorkId, title } = value;
  if (typeof olWorkId !== "string" || typeof title !== "string") return null;
  return {
    olWorkId,
    title,
    authors: listOf(value.authors, textOrNull),
    year: typeof value.year === "number" ? value.year : null,
    coverUrl: textOrNull(value.coverUrl),
    editionCount: positiveCount(value.editionCount),
    pageCount: positiveCount(value.pageCount),
  };
}

function positiveCount(value: unknown): number | null {
  return Number.isSafeInteger(value) && (value as number) > 0 ? (value as number) : null;
}

async function request<Result>(send: () => Promise<Result>): Promise<Result> {
  try {
    return await send();
  } catch (error) {
    throw toRequestError(error);
  }
}

const PROCEDURE_ERRORS = ["in_progress", "rate_limited", "unavailable"] as const;

function toRequestError(error: unknown): ImportRequestError {
  const message = error instanceof Error ? error.message : "";
  const code = PROCEDURE_ERRORS.find((listed) => message.includes(`import_${listed}`));
  return new ImportRequestError(code ?? "failed", { cause: error });
}

const FUNCTION_ERRORS = new Map<string | null, ImportErrorCode>([
  ["daily_limit", "daily_limit"],
  ["busy", "busy"],
  ["import_unavailable", "unavailable"],
]);

async function invokeProcess(body: Record<string, unknown>): Promise<Record<string, unknown>> {
  try {
    const reply = await invokeFunction<unknown>("process-library-import", body);
    return isRecord(reply) ? reply : {};
  } catch (error) {
    const code = error instanceof FunctionError ? FUNCTION_ERRORS.get(error.code) : undefined;
    throw new ImportRequestError(code ?? "failed", { cause: error });
  }
}
