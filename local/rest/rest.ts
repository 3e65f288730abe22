/*
 * Answers requests on tables and procedures of the data interface. The caller is identified first,
 * then the path picks a procedure, a read or a write. Reads and writes turn the parameters into a
 * reading, build SQL whose values a `Query` collects, and run it in the name of the caller. Checks
 * on the number of written rows happen inside the transaction, so that a refusal also undoes the
 * write.
 */
import type { Backend } from "../backend";
import { type Caller, identify } from "../callers";
import { json } from "../http";
import type { Catalog, Table } from "./catalog";
import {
  answerRows,
  checkCount,
  checkMostAffected,
  checkWishes,
  firstRow,
  isObject,
  type JsonRows,
  parseBody,
  prefers,
  unreadableBody,
} from "./messages";
import { callProcedure } from "./procedures";
import { parseReading, type Reading } from "./query";
import { databaseRefusal, dataRefusal, isDatabaseError } from "./refusal";
import { findTable, Query, selectAsJson, selectCount } from "./select";
import { deleteRows, insertRows, returningFor, updateRows, type Upsert } from "./write";

/** `/rest/v1/<table>` and `/rest/v1/rpc/<procedure>` */
export async function answerRest(
  backend: Backend,
  request: Request,
  path: string,
): Promise<Response> {
  // Stands outside the `try` because the `catch` needs the caller's role to choose between 401 and
  // 403.
  const caller = identify(request);
  checkWishes(request);
  try {
    // Splitting comes before decoding, so an encoded slash stays part of a name. Without `await`,
    // a rejected promise would slip past the `catch`.
    return await route(backend, caller, request, path.split("/").map(decodeURIComponent));
  } catch (error) {
    throw isDatabaseError(error) ? databaseRefusal(error, caller.role === "anon") : error;
  }
}

async function route(
  backend: Backend,
  caller: Caller,
  request: Request,
  [name = "", procedure, ...more]: string[],
): Promise<Response> {
  if (name === "rpc" && procedure && more.length === 0) {
    return callProcedure(backend, caller, request, procedure);
  }
  // A second part after a table name is refused even when empty, as in `t_shelves/`.
  if (procedure !== undefined) {
    throw dataRefusal(404, "PGRST125", "Invalid path specified in request URL");
  }
  const catalog = await backend.catalog();
  const table = findTable(catalog, name);
  return request.method === "GET" || request.method === "HEAD"
    ? readRows(backend, caller, request, catalog, table)
    : writeRows(backend, caller, request, catalog, table);
}

async function readRows(
  backend: Backend,
  caller: Caller,
  request: Request,
  catalog: Catalog,
  table: Table,
): Promise<Response> {
  const reading = parseReading(new URL(request.url).searchParams);
  const query = new Query(catalog);
  const text = selectAsJson(query, table, reading);
  // The count is a statement of its own and needs its own `Query`, or its values would mix with
  // those of the rows.
  const counting = new Query(catalog);
  const countText = prefers(request, "count=exact") ? selectCount(counting, table, reading) : null;

  const { total, ...result } = await backend.as(
    caller,
    async (transaction) => {
      const result = firstRow(await transaction.query<JsonRows>(text, query.values));
      checkCount(request, result.rows);
      if (!countText) return { ...result, total: null };
      const count = await transaction.query<{ total: number }>(countText, counting.values);
      return { ...result, total: firstRow(count).total };
    },
    { isReadOnly: true },
  );

  const { offset } = reading;
  // An offset equal to the total is an empty page: with 3 rows, 3 passes and 4 is refused. Unless
  // a count was asked for, the total is null and the check is left out.
  if (total !== null && offset > total) {
    const details = `An offset of ${offset} was requested, but there are only ${total} rows.`;
    throw dataRefusal(416, "PGRST103", "Requested range not satisfiable", details);
  }
  return answerRows(request, result, { offset, total });
}

async function writeRows(
  backend: Backend,
  caller: Caller,
  request: Request,
  catalog: Catalog,
  table: Table,
): Promise<Response> {
  const parameters = new URL(request.url).searchParams;
  const reading = parseReading(parameters);
  const query = new Query(catalog);
  const alias = query.nextAlias();
  const write = await describeWrite(request, parameters, query, table, alias, reading);
  const returnsRows = prefers(request, "return=representation");
  // Nothing to write, such as an empty list, is a success and does not reach the database.
  if (!write) return returnsRows ? json([]) : new Response(null, { status: 204 });

  // The filters chose the rows to write. Some may not fit them any more.
  const written = { ...reading, conditions: [] };
  // The select has to read from `written`: within one statement PostgreSQL still shows the table
  // as it was before the write.
  const text = returnsRows
    ? `with written as (${write} ${returningFor(query, table, alias, written)})
       ${selectAsJson(query, table, written, "written")}`
    : write;
  const result = await backend.as(caller, async (transaction) => {
    const { rows, affectedRows = 0 } = await transaction.query<JsonRows>(text, query.values);
    // A bare write returns no rows, so the number of affected ones stands in for the count.
    const result = rows[0] ?? { body: "", rows: affectedRows };
    if (returnsRows) checkCount(request, result.rows);
    // Throwing here, before the transaction ends, is what takes back a write that touched too many
    // rows.
    checkMostAffected(request, result.rows);
    return result;
  });

  const total = prefers(request, "count=exact") ? result.rows : null;
  // A POST counts as new even if an upsert merged into rows that were there.
  const isNew = request.method === "POST";
  if (returnsRows) return answerRows(request, result, { status: isNew ? 201 : 200, total });
  const headers = { "content-range": `*/${total ?? "*"}` };
  return new Response(null, { status: isNew ? 201 : 204, headers });
}

/** Null when there is nothing to write. */
async function describeWrite(
  request: Request,
  parameters: URLSearchParams,
  query: Query,
  table: Table,
  alias: string,
  reading: Reading,
): Promise<string | null> {
  if (request.method === "DELETE") return deleteRows(query, table, alias, reading);

  const text = await request.text();
  const body = parseBody(text);
  const rows = Array.isArray(body) ? (body as unknown[]) : [body];
  if (!rows.every(isObject)) throw unreadableBody();
  // Without the `columns` parameter the keys of the first row decide for the whole list.
  const columns = listNames(parameters.get("columns")) ?? Object.keys(rows[0] ?? {});

  if (request.method === "PATCH" && !Array.isArray(body)) {
    return columns.length > 0 ? updateRows(query, table, alias, text, columns, reading) : null;
  }
  if (request.method === "POST") {
    if (rows.length === 0) return null;
    // The body goes on as its original text, a single object wrapped into a list. Numbers thus
    // keep digits that parsing in JavaScript would round.
    const list = Array.isArray(body) ? text : `[${text}]`;
    return insertRows(query, table, alias, list, columns, readUpsert(request, parameters));
  }
  throw dataRefusal(405, "PGRST117", `Unsupported HTTP method: ${request.method}`);
}

/**
 * Null means a plain insert, where a taken key is an error. If both wishes are sent, merging wins.
 */
function readUpsert(request: Request, parameters: URLSearchParams): Upsert | null {
  const conflictColumns = listNames(parameters.get("on_conflict")) ?? [];
  if (prefers(request, "resolution=merge-duplicates")) {
    return { resolution: "merge", conflictColumns };
  }
  if (prefers(request, "resolution=ignore-duplicates")) {
    return { resolution: "ignore", conflictColumns };
  }
  return null;
}

/** `"a","b"` or `a,b` */
function listNames(text: string | null): string[] | null {
  // Missing or empty text gives null, which lets callers fall back with `??`.
  return text ? text.split(",").map((name) => name.replace(/^"|"$/g, "")) : null;
}
