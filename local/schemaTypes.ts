/*
 * Turns the catalog of the database into the text of a TypeScript module with a `Database` type.
 * Each helper returns a piece of source text; `object` and `indent` nest these pieces, and sorting
 * by name keeps the catalog's order from showing in the result.
 */
import type { Catalog, ForeignKey, Procedure, Table } from "./rest/catalog";
import { isUnique } from "./rest/relations";

// What JSON makes of a value. Days, times and ids are texts.
const TYPES: Record<string, string> = {
  bool: "boolean",
  int2: "number",
  int4: "number",
  int8: "number",
  numeric: "number",
  float4: "number",
  float8: "number",
  json: "Json",
  jsonb: "Json",
  void: "undefined",
};

/** All tables and procedures as the client library wants to know them, in a formatted file. */
export function describeTypes({ tables, foreignKeys, procedures }: Catalog): string {
  return `// Written from supabase/migrations by \`npm run types:write\`: don't edit.
export type Json = string | number | boolean | null | { [key: string]: Json | undefined } | Json[];

export interface Database ${object({
    public: object({
      Tables: sortedObject(
        Array.from(tables, ([name, table]) => [name, describeTable(table, foreignKeys)]),
      ),
      Views: object({}),
      Functions: sortedObject(procedures.map((one) => [one.name, describeProcedure(one)])),
      Enums: object({}),
      CompositeTypes: object({}),
    }),
  })}

export type Tables<Name extends keyof Database["public"]["Tables"]> =
  Database["public"]["Tables"][Name]["Row"];
`;
}

function describeTable(table: Table, foreignKeys: ForeignKey[]): string {
  // The three shapes share columns and nullability and differ only in which keys are optional:
  // none in `Row`, those of `optionalColumns` in `Insert`, all in `Update`.
  const row = (isOptional: (column: string) => boolean) =>
    members(table.columns, isOptional, (column) => table.nullableColumns.includes(column));
  // `filter` makes a new list, so the sort leaves the catalog's own list alone.
  const relationships = foreignKeys
    .filter((key) => key.table === table.name)
    .sort((one, other) => (one.name < other.name ? -1 : 1))
    .map((key) =>
      object({
        foreignKeyName: JSON.stringify(key.name),
        columns: names(key.columns),
        isOneToOne: String(isUnique(table, key)),
        referencedRelation: JSON.stringify(key.target),
        referencedColumns: names(key.targetColumns),
      }),
    );
  return object({
    Row: row(() => false),
    Insert: row((column) => table.optionalColumns.includes(column)),
    Update: row(() => true),
    Relationships: relationships.length > 0 ? `[\n${indent(relationships.join(",\n"))},\n]` : "[]",
  });
}

function describeProcedure(procedure: Procedure): string {
  const { argumentTypes, requiredArguments, returnColumns, returnType, returnsSet } = procedure;
  // Named return columns win over the return type. A set of `int4` without them becomes
  // `number[]`.
  const item = returnColumns.size > 0 ? members(returnColumns) : toType(returnType);
  return object({
    Args: members(argumentTypes, (argument) => !requiredArguments.includes(argument)),
    Returns: returnsSet ? `${item}[]` : item,
  });
}

function members(
  types: Map<string, string>,
  isOptional: (name: string) => boolean = () => false,
  isNullable: (name: string) => boolean = () => false,
): string {
  // The question mark becomes part of the key: an optional, nullable text column `note` comes out
  // as `note?: string | null;`.
  return sortedObject(
    Array.from(types, ([name, type]) => [
      isOptional(name) ? `${name}?` : name,
      isNullable(name) ? `${toType(type)} | null` : toType(type),
    ]),
  );
}

/** Postgres puts an underscore before the name of a type to name its list. */
function toType(type: string): string {
  // `_int4` gives `number[]`. A type missing from `TYPES`, such as uuid, counts as a string.
  return type.startsWith("_") ? `${toType(type.slice(1))}[]` : (TYPES[type] ?? "string");
}

function sortedObject(types: [name: string, type: string][]): string {
  // The sort changes the list it is given, so callers must pass one that they have just built.
  return object(Object.fromEntries(types.sort(([one], [other]) => (one < other ? -1 : 1))));
}

function object(types: Record<string, string>): string {
  const lines = Object.entries(types).map(([name, type]) => `${name}: ${type};`);
  return lines.length > 0 ? `{\n${indent(lines.join("\n"))}\n}` : "Record<never, never>";
}

function names(list: string[]): string {
  return `[${list.map((name) => JSON.stringify(name)).join(", ")}]`;
}

function indent(text: string): string {
  // With the `m` flag, `^` matches at the start of every line, so a nested block moves two spaces
  // further with each level around it.
  return text.replace(/^/gm, "  ");
}
