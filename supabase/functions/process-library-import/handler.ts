/*
 * Matches the rows of a library import with books, in passes bounded by rows and time. Without an
 * action it asks the database for up to 20 rows, and four lanes look them up and settle each one,
 * found or not. With "choose" it settles one row with a work that the row had offered. Both ways
 * end in `settleRow`, whose answer is the import's new status.
 */
import type { Context } from "../_shared/context.ts";
import { listOf, recordOf } from "../_shared/outside.ts";
import { createHandler, matches, readBody, Refusal } from "../_shared/reply.ts";
import { type Found, importWork, lookUpRow, type UnmatchedRow } from "./lookUp.ts";

const UUID = /^[0-9a-f]{8}(-[0-9a-f]{4}){3}-[0-9a-f]{12}$/i;
const MOST_ROWS = 20;
/** How many rows are looked for at the same time. */
const LANES = 4;
/** The app waits for a minute, and the last rows take their time too. */
const PASS_MS = 20_000;

interface Pass {
  status: string;
  matched: number;
  rows: UnmatchedRow[];
  isOverDailyLimit: boolean;
}

/** Finds out which books the rows of an import mean, pass by pass, or takes their reader's word for it. */
export const handle = createHandler(async (request, context) => {
  const reader = await context.requireReader(request);
  const { action, importId, rowId, olWorkId } = await readBody(request);
  if (matches(importId, UUID)) {
    if (action === undefined) return matchRows(context, reader.id, importId);
    // Larger numbers are rounded when JSON is parsed and could then name another row.
    const isRow = typeof rowId === "number" && Number.isSafeInteger(rowId);
    if (action === "choose" && isRow && matches(olWorkId, /^(\/works\/)?OL\d{1,12}W$/)) {
      return chooseWork(context, reader.id, importId, rowId, olWorkId.replace("/works/", ""));
    }
  }
  throw new Refusal(400, "invalid_request");
});

async function matchRows(context: Context, readerId: string, importId: string) {
  const pass = await callImport<Pass>(context, "service_match_import", {
    p_user_id: readerId,
    p_import_id: importId,
    p_limit: MOST_ROWS,
  });

  // The lanes share this list. `shift` runs without a pause between looking and taking, so no two
  // lanes get the same row.
  const waiting = [...pass.rows];
  const endsAt = Date.now() + PASS_MS;
  let { status, matched: processed } = pass;
  let isBusy = false;
  const settle = async (row: UnmatchedRow, found: Found | null) => {
    const newStatus = await settleRow(context, readerId, row.id, found);
    // Answers can arrive out of order, so a late "matching" must not replace a status that has
    // moved on.
    if (newStatus !== "matching") status = newStatus;
    if (found) processed++;
  };
  const runLane = async () => {
    for (let row = waiting.shift(); row; row = waiting.shift()) {
      // After a busy answer or 20 seconds the loop still goes through the remaining rows, to give
      // each back as "pending" without a lookup. A lookup already under way is not cut short.
      const found = isBusy || Date.now() > endsAt ? null : await lookUpRow(context, row);
      if (found === "busy") isBusy = true;
      await settle(row, found === "busy" ? null : found);
    }
  };
  await Promise.all(Array.from({ length: LANES }, runLane));

  const { isOverDailyLimit } = pass;
  // Without any progress the source is busy, or another device has the last rows in hand.
  const isStuck = status === "matching" && processed === 0 && !isOverDailyLimit;
  // If nothing was matched beforehand and the source turns busy after 12 of 20 rows are found,
  // this gives `processed` 12 and `isWaiting` true.
  return { status, processed, isWaiting: isBusy || isStuck, isOverDailyLimit };
}

async function chooseWork(
  context: Context,
  readerId: string,
  importId: string,
  rowId: number,
  openLibraryId: string,
) {
  // The inner join ties the row to its import's owner, so somebody else's row looks the same as a
  // missing one.
  const { data: row, error } = await context.service
    .from("library_import_rows")
    .select("candidates,library_imports!inner(user_id)")
    .eq("id", rowId)
    .eq("import_id", importId)
    .eq("library_imports.user_id", readerId)
    .maybeSingle<{ candidates: unknown }>();
  if (error) throw error;
  if (!row) throw new Refusal(409, "import_unavailable");
  // A candidate without an id gives undefined, which equals no requested id.
  const offered = listOf(row.candidates, (candidate) => recordOf(candidate).olWorkId);
  if (!offered.includes(openLibraryId)) throw new Refusal(400, "invalid_request");

  // The limit is handed over as a function, so a try is counted only if `importWork` calls it.
  const book = await importWork(context, openLibraryId, () =>
    limitLookups(context, readerId),
  ).catch((failure: unknown) => {
    // Covers "source_busy", "source_failed" and "source_timeout" alike; "daily_limit" passes
    // through unchanged.
    const isBusy = failure instanceof Refusal && failure.code.startsWith("source_");
    throw isBusy ? new Refusal(503, "busy") : failure;
  });
  if (!book) throw new Refusal(404, "not_found");
  const found: Found = { status: "matched", ...book };
  return { status: await settleRow(context, readerId, rowId, found, true) };
}

async function limitLookups({ service }: Context, readerId: string): Promise<void> {
  const { data, error } = await service.rpc("service_within_rate", {
    p_action: "import_lookup",
    p_subject: readerId,
    p_max: 1000,
    p_seconds: 24 * 60 * 60,
  });
  if (error) throw error;
  // `limitRate` makes the same call but refuses with "rate_limited"; this code tells the app that
  // the day's lookups are used up.
  if (data !== true) throw new Refusal(429, "daily_limit");
}

/** Without anything found the row is given back. Answers the import's state afterwards. */
function settleRow(
  context: Context,
  readerId: string,
  rowId: number,
  found: Found | null,
  isChoice = false,
): Promise<string> {
  return callImport<string>(context, "service_settle_import_row", {
    p_user_id: readerId,
    p_row_id: rowId,
    p_status: found?.status ?? "pending",
    p_work_id: found?.workId,
    p_edition_id: found?.editionId,
    p_candidates: found?.candidates,
    p_is_choice: isChoice,
  });
}

async function callImport<Reply>({ service }: Context, name: string, args: object): Promise<Reply> {
  const { data, error } = await service.rpc(name, args);
  // This one message becomes a refusal that the app can read; other database errors end as
  // "internal".
  if (error?.message === "import_unavailable") throw new Refusal(409, error.message);
  if (error) throw error;
  return data as Reply;
}
