/*
 * Builds the insert, update and delete statements, and the `returning` clause that feeds the
 * reply. Sent rows travel as one bound JSON text that Postgres unpacks into typed columns, so only
 * their column names shape the statement. Filters come from `listConditions`, as they do for
 * reading, and share the `Query` with its numbering.
 */
import type { Table } from "./catalog";
import type { Reading } from "./query";
import { dataRefusal } from "./refusal";
import { findJoin } from "./relations";
import { columnOf, listConditions, type Query, quoteName, whereAll } from "./select";

export interface Upsert {
  resolution: "merge" | "ignore";
  /** The key that may already be taken; the primary key when empty. */
  conflictColumns: string[];
}

/** `columns` are those that the rows may hold: what a row leaves out is null. */
export function insertRows(
  query: Query,
  table: Table,
  alias: string,
  rows: string,
  columns: string[],
  upsert: Upsert | null,
): string {
  const target = `insert into public.${quoteName(table.name)} as ${alias}`;
  // SQL has no empty column list, so a row without columns is written from the defaults, and
  // nothing is bound.
  if (columns.length === 0) return `${target} default values`;
  const names = columns.map(quoteName).join(", ");
  // `typesOf` refuses unknown columns before `onConflict` runs, which is why `columns` need only
  // quoting there.
  return `${target} (${names}) select ${names}
    from json_to_recordset(${query.bind(rows)}::text::json) as sent(${typesOf(table, columns)})
    ${upsert ? onConflict(table, columns, upsert) : ""}`;
}

function onConflict(table: Table, columns: string[], upsert: Upsert): string {
  const { conflictColumns, resolution } = upsert;
  const key = conflictColumns.length > 0 ? conflictColumns : table.primaryKey;
  const target = `on conflict (${key.map((column) => nameOf(table, column)).join(", ")})`;
  if (resolution === "ignore") return `${target} do nothing`;
  // `excluded` is the row that could not be inserted. A column outside `columns` keeps its stored
  // value.
  const changes = columns.map((column) => `${quoteName(column)} = excluded.${quoteName(column)}`);
  return `${target} do update set ${changes.join(", ")}`;
}

export function updateRows(
  query: Query,
  table: Table,
  alias: string,
  row: string,
  columns: string[],
  reading: Reading,
): string {
  // `json_to_record` gives exactly one row, so each matching row of the table gets the same
  // values.
  const changes = columns.map((column) => `${nameOf(table, column)} = sent.${quoteName(column)}`);
  return `update public.${quoteName(table.name)} ${alias} set ${changes.join(", ")}
    from json_to_record(${query.bind(row)}::text::json) as sent(${typesOf(table, columns)})
    ${whereSome(query, table, alias, reading)}`;
}

export function deleteRows(query: Query, table: Table, alias: string, reading: Reading): string {
  return `delete from public.${quoteName(table.name)} ${alias}
    ${whereSome(query, table, alias, reading)}`;
}

/** Hosted projects refuse to change a whole table by one forgotten filter. */
function whereSome(query: Query, table: Table, alias: string, reading: Reading): string {
  // An inner relation counts as a condition too: the refusal comes only if there are neither
  // filters nor inner relations.
  const conditions = listConditions(query, table, alias, reading);
  if (conditions.length > 0) return whereAll(conditions);
  throw dataRefusal(400, "21000", "A change of rows requires a WHERE clause");
}

/** What the reply needs of the written rows. More would ask for more rights. */
export function returningFor(query: Query, table: Table, alias: string, reading: Reading): string {
  if (reading.columns.some(({ name }) => name === "*")) return `returning ${alias}.*`;
  // A select over the written rows can use only what is returned here. So the columns to sort by
  // and the near side of each join are added to the shown ones, and the set drops duplicates.
  const columns = new Set([
    ...reading.columns.map(({ name }) => name),
    ...reading.order.map(({ column }) => column),
    ...reading.relations.flatMap((relation) =>
      findJoin(query.catalog, table, relation).columns.map(([column]) => column),
    ),
  ]);
  return `returning ${[...columns].map((column) => columnOf(table, alias, column)).join(", ")}`;
}

function typesOf(table: Table, columns: string[]): string {
  return columns
    .map((column) => `${nameOf(table, column)} ${table.columns.get(column)}`)
    .join(", ");
}

function nameOf(table: Table, column: string): string {
  if (table.columns.has(column)) return quoteName(column);
  throw dataRefusal(
    400,
    "PGRST204",
    `Could not find the '${column}' column of '${table.name}' in the schema cache`,
  );
}
