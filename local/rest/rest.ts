import type { Transaction } from "@electric-sql/pglite";

import type { Backend } from "../backend";
import { type Caller, identify } from "../callers";
import { json, type Refusal } from "../http";
import { type Catalog, type Procedure, type Table } from "./catalog";
import { parseReading, type Reading } from "./query";
import { databaseRefusal, dataRefusal, isDatabaseError } from "./refusal";
import { findTable, Query, quoteName, selectAsJson, selectCount } from "./select";
import { deleteRows, insertRows, returningFor, updateRows, type Upsert } from "./write";

interface JsonRows {
  body: string;
  rows: number;
}

/** `/rest/v1/<table>` and `/rest/v1/rpc/<procedure>` */
export async function answerRest(
  backend: Backend,
  request: Request,
  path: string,
): Promise<Response> {
  const caller = identify(request);
  try {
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
  const catalog = await backend.catalog();
  if (name === "rpc" && procedure && more.length === 0) {
    return callProcedure(backend, caller, request, catalog, procedure);
  }
  if (procedure !== undefined) {
    throw dataRefusal(404, "PGRST125", "Invalid path specified in request URL");
  }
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
  const counting = new Query(catalog);
  const countText = prefers(request, "count=exact") ? selectCount(counting, table, reading) : null;

  const { body, rows, total } = await backend.as(caller, async (transaction) => {
    const result = firstRow(await transaction.query<JsonRows>(text, query.values));
    checkCount(request, result.rows);
    if (!countText) return { ...result, total: null };
    const count = await transaction.query<{ total: number }>(countText, counting.values);
    return { ...result, total: firstRow(count).total };
  });

  const { offset } = reading;
  if (total !== null && offset > total) {
    const details = `An offset of ${offset} was requested, but there are only ${total} rows.`;
    throw dataRefusal(416, "PGRST103", "Requested range not satisfiable", details);
  }
  const range = rows > 0 ? `${offset}-${offset + rows - 1}` : "*";
  const headers = { "content-range": `${range}/${total ?? "*"}` };
  if (request.method === "HEAD") return new Response(null, { headers });
  return jsonText(isSingular(request) ? body.slice(1, -1) : body, 200, headers);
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
  if (!write) return returnsRows ? json([]) : new Response(null, { status: 204 });

  if (!returnsRows) {
    await backend.as(caller, (transaction) => transaction.query(write, query.values));
    return new Response(null, { status: request.method === "POST" ? 201 : 204 });
  }

  // The filters chose the rows to write. Some may not fit them any more.
  const written = { ...reading, conditions: [] };
  const text = `with written as (${write} ${returningFor(query, table, alias, written)})
    ${selectAsJson(query, table, written, "written")}`;
  const { body } = await backend.as(caller, async (transaction) => {
    const result = firstRow(await transaction.query<JsonRows>(text, query.values));
    checkCount(request, result.rows);
    return result;
  });
  const status = request.method === "POST" ? 201 : 200;
  return jsonText(isSingular(request) ? body.slice(1, -1) : body, status);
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
  const columns = listNames(parameters.get("columns")) ?? Object.keys(rows[0] ?? {});

  if (request.method === "PATCH" && !Array.isArray(body)) {
    return columns.length > 0 ? updateRows(query, table, alias, text, columns, reading) : null;
  }
  if (request.method === "POST") {
    if (rows.length === 0) return null;
    const list = Array.isArray(body) ? text : `[${text}]`;
    return insertRows(query, table, alias, list, columns, readUpsert(request, parameters));
  }
  throw dataRefusal(405, "PGRST117", `Unsupported HTTP method: ${request.method}`);
}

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

async function callProcedure(
  backend: Backend,
  caller: Caller,
  request: Request,
  catalog: Catalog,
  name: string,
): Promise<Response> {
  if (request.method !== "POST" || new URL(request.url).search) {
    throw dataRefusal(400, "PGRST100", "Procedures are called by POST, without filters");
  }
  const text = (await request.text()) || "{}";
  const body = parseBody(text);
  if (!isObject(body)) throw unreadableBody();
  const procedure = findProcedure(catalog, name, Object.keys(body));

  return backend.as(caller, async (transaction) => {
    const result = await runProcedure(transaction, procedure, Object.keys(body), text);
    if (procedure.returnsNothing) return new Response(null, { status: 204 });
    if (!isSingular(request) || !procedure.returnsSet) return jsonText(result.body);
    checkCount(request, result.rows);
    return jsonText(result.body.slice(1, -1));
  });
}

function findProcedure(catalog: Catalog, name: string, sent: string[]): Procedure {
  const procedure = catalog.procedures.find(
    (one) =>
      one.name === name &&
      sent.every((argument) => one.argumentTypes.has(argument)) &&
      one.requiredArguments.every((argument) => sent.includes(argument)),
  );
  if (procedure) return procedure;
  const signature = `public.${name}(${sent.join(", ")})`;
  throw dataRefusal(
    404,
    "PGRST202",
    `Could not find the function ${signature} in the schema cache`,
    `Searched for the function ${signature}, but no matches were found in the schema cache.`,
  );
}

async function runProcedure(
  transaction: Transaction,
  procedure: Procedure,
  sent: string[],
  body: string,
): Promise<JsonRows> {
  const types = sent.map((name) => `${quoteName(name)} ${procedure.argumentTypes.get(name)}`);
  const passed = sent.map((name) => `${quoteName(name)} => sent.${quoteName(name)}`);
  const source = sent.length > 0 ? `json_to_record($1::text::json) as sent(${types.join()}), ` : "";
  const call = `${source} lateral public.${quoteName(procedure.name)}(${passed.join()}) result`;
  const values = sent.length > 0 ? [body] : [];
  const row = procedure.hasColumns ? "(select part from (select result.*) part)" : "result";
  const text = procedure.returnsSet
    ? `select coalesce(json_agg(${row}), '[]')::text as body, count(*)::int as rows from ${call}`
    : `select coalesce(to_json(result), 'null')::text as body, 1 as rows from ${call}`;
  return firstRow(await transaction.query<JsonRows>(text, values));
}

function parseBody(text: string): unknown {
  try {
    return JSON.parse(text) as unknown;
  } catch {
    throw unreadableBody();
  }
}

function unreadableBody(): Refusal {
  return dataRefusal(400, "PGRST102", "Empty or invalid json");
}

function isObject(value: unknown): value is Record<string, unknown> {
  return typeof value === "object" && value !== null && !Array.isArray(value);
}

/** `"a","b"` or `a,b` */
function listNames(text: string | null): string[] | null {
  return text ? text.split(",").map((name) => name.replace(/^"|"$/g, "")) : null;
}

function prefers(request: Request, wish: string): boolean {
  const wishes = request.headers.get("prefer")?.split(",") ?? [];
  return wishes.some((one) => one.trim() === wish);
}

function isSingular(request: Request): boolean {
  return request.headers.get("accept")?.includes("vnd.pgrst.object+json") ?? false;
}

/** Thrown inside the transaction, so that a write of several rows is taken back. */
function checkCount(request: Request, rows: number): void {
  if (!isSingular(request) || rows === 1) return;
  const details = `The result contains ${rows} rows`;
  throw dataRefusal(406, "PGRST116", "Cannot coerce the result to a single JSON object", details);
}

function firstRow<Row>({ rows }: { rows: Row[] }): Row {
  const [row] = rows;
  if (!row) throw new Error("The database returned no row.");
  return row;
}

function jsonText(body: string, status = 200, headers: Record<string, string> = {}): Response {
  const type = { "content-type": "application/json; charset=utf-8" };
  return new Response(body, { status, headers: { ...type, ...headers } });
}
