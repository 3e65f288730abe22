// What requests ask for in their headers and bodies, and how they are answered.
import { parseJson, type Refusal } from "../http";
import { dataRefusal } from "./refusal";

export interface JsonRows {
  body: string;
  rows: number;
}

const ONE_ROW = "application/vnd.pgrst.object+json";
const SERVED_TYPES = ["*/*", "application/json", ONE_ROW];

/** A wish that is passed over in silence would only show on the hosted project. */
export function checkWishes({ headers }: Request): void {
  for (const name of ["accept-profile", "content-profile"]) {
    const schema = headers.get(name) ?? "public";
    if (schema !== "public") throw dataRefusal(406, "PGRST106", `Invalid schema: ${schema}`);
  }
  const accepted = headers.get("accept") ?? "*/*";
  if (!accepted.split(",").some((type) => SERVED_TYPES.includes(type.trim()))) {
    const message = `None of these media types are available: ${accepted}`;
    throw dataRefusal(406, "PGRST107", message);
  }
}

export function prefers(request: Request, wish: string): boolean {
  return listWishes(request).includes(wish);
}

function listWishes({ headers }: Request): string[] {
  return (headers.get("prefer") ?? "").split(",").map((wish) => wish.trim());
}

export function isSingular({ headers }: Request): boolean {
  return headers.get("accept")?.includes(ONE_ROW) ?? false;
}

/** Thrown inside the transaction, so that a write of several rows is taken back. */
export function checkCount(request: Request, rows: number): void {
  if (!isSingular(request) || rows === 1) return;
  const details = `The result contains ${rows} rows`;
  throw dataRefusal(406, "PGRST116", "Cannot coerce the result to a single JSON object", details);
}

/** Like `checkCount`, for writes that name the most rows they may change. */
export function checkMostAffected(request: Request, rows: number): void {
  const most = listWishes(request).find((wish) => wish.startsWith("max-affected="));
  if (!most || rows <= Number(most.slice("max-affected=".length))) return;
  const message = "Query result exceeds max-affected preference constraint";
  throw dataRefusal(400, "PGRST124", message, `The query affects ${rows} rows`);
}

export function parseBody(text: string): unknown {
  try {
    return parseJson(text);
  } catch {
    throw unreadableBody();
  }
}

export function unreadableBody(): Refusal {
  return dataRefusal(400, "PGRST102", "Empty or invalid json");
}

export function isObject(value: unknown): value is Record<string, unknown> {
  return typeof value === "object" && value !== null && !Array.isArray(value);
}

export function firstRow<Row>({ rows }: { rows: Row[] }): Row {
  const [row] = rows;
  if (!row) throw new Error("The database returned no row.");
  return row;
}

/** The rows as the request wants them: a list, or the one row by itself. */
export function answerRows(
  request: Request,
  { body, rows }: JsonRows,
  { status = 200, offset = 0, total = null as number | null } = {},
): Response {
  const range = rows > 0 ? `${offset}-${offset + rows - 1}` : "*";
  const headers = { "content-range": `${range}/${total ?? "*"}` };
  if (request.method === "HEAD") return new Response(null, { status, headers });
  return jsonText(isSingular(request) ? body.slice(1, -1) : body, status, headers);
}

export function jsonText(
  body: string,
  status = 200,
  headers: Record<string, string> = {},
): Response {
  const type = { "content-type": "application/json; charset=utf-8" };
  return new Response(body, { status, headers: { ...type, ...headers } });
}
