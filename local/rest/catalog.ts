import type { PGlite } from "@electric-sql/pglite";

/** What requests may name. Everything else is refused before any SQL is written. */
export interface Catalog {
  tables: Map<string, Table>;
  foreignKeys: ForeignKey[];
  procedures: Procedure[];
}

export interface Table {
  name: string;
  /** Types by column: their short names, such as `int8`. */
  columns: Map<string, string>;
  nullableColumns: string[];
  /** A new row may leave them out. */
  optionalColumns: string[];
  primaryKey: string[];
  uniqueKeys: string[][];
}

export interface ForeignKey {
  name: string;
  table: string;
  columns: string[];
  target: string;
  targetColumns: string[];
}

export interface Procedure {
  name: string;
  argumentTypes: Map<string, string>;
  requiredArguments: string[];
  returnsSet: boolean;
  returnType: string;
  returnsNothing: boolean;
  /** Types by column of its answer, when it names them, be it only one. */
  returnColumns: Map<string, string>;
  /** Declared `stable` or `immutable`. */
  isReadOnly: boolean;
}

interface TableRow {
  name: string;
  columns: {
    name: string;
    type: string;
    isNullable: boolean;
    hasDefault: boolean;
  }[];
  keys: { isPrimary: boolean; columns: string[] }[];
}

interface ProcedureRow {
  name: string;
  arguments: [string, string][];
  returnType: string;
  returnColumns: [string, string][];
  defaultCount: number;
  returnsSet: boolean;
  isReadOnly: boolean;
}

export async function readCatalog(database: Pick<PGlite, "query">): Promise<Catalog> {
  const tables = await database.query<TableRow>(`
    select c.relname as name,
      (select json_agg(json_build_object(
                'name', a.attname, 'type', ${typeName("a.atttypid")}, 'isNullable', not a.attnotnull,
                'hasDefault', a.atthasdef or a.attidentity <> '') order by a.attnum)
       from pg_attribute a
       where a.attrelid = c.oid and a.attnum > 0 and not a.attisdropped) as columns,
      (select coalesce(json_agg(json_build_object(
                'isPrimary', k.contype = 'p', 'columns', ${columnNames("conrelid", "conkey")})), '[]')
       from pg_constraint k
       where k.conrelid = c.oid and k.contype in ('p', 'u')) as keys
    from pg_class c
    where c.relnamespace = 'public'::regnamespace and c.relkind in ('r', 'p', 'v')`);

  const foreignKeys = await database.query<ForeignKey>(`
    select k.conname as name, source.relname as table, target.relname as target,
      ${columnNames("conrelid", "conkey")} as columns,
      ${columnNames("confrelid", "confkey")} as "targetColumns"
    from pg_constraint k
    join pg_class source on source.oid = k.conrelid
    join pg_class target on target.oid = k.confrelid
    where k.contype = 'f' and source.relnamespace = 'public'::regnamespace
      and target.relnamespace = 'public'::regnamespace`);

  const procedures = await database.query<ProcedureRow>(`
    select p.proname as name, p.pronargdefaults as "defaultCount", p.proretset as "returnsSet",
      p.provolatile <> 'v' as "isReadOnly", ${typeName("p.prorettype")} as "returnType",
      (select coalesce(json_agg(json_build_array(p.proargnames[i], ${typeName("p.proargtypes[i - 1]")})
                                order by i), '[]')
       from generate_series(1, p.pronargs) i) as arguments,
      (select coalesce(json_agg(json_build_array(p.proargnames[i], ${typeName("p.proallargtypes[i]")})
                                order by i), '[]')
       from generate_subscripts(p.proallargtypes, 1) i
       where p.proargmodes[i] in ('t', 'o', 'b')) as "returnColumns"
    from pg_proc p
    where p.pronamespace = 'public'::regnamespace and p.prokind = 'f'
      and p.prorettype <> 'trigger'::regtype`);

  return {
    tables: new Map(tables.rows.map((row) => [row.name, toTable(row)])),
    foreignKeys: foreignKeys.rows,
    procedures: procedures.rows.map(toProcedure),
  };
}

function typeName(id: string): string {
  return `(select typname from pg_type where oid = ${id})`;
}

function columnNames(table: string, numbers: string): string {
  return `(select json_agg(a.attname order by place)
    from unnest(k.${numbers}) with ordinality as part(number, place)
    join pg_attribute a on a.attrelid = k.${table} and a.attnum = part.number)`;
}

function toTable({ name, columns, keys }: TableRow): Table {
  return {
    name,
    columns: new Map(columns.map((column) => [column.name, column.type])),
    nullableColumns: namesOf(columns.filter((column) => column.isNullable)),
    optionalColumns: namesOf(columns.filter((one) => one.isNullable || one.hasDefault)),
    primaryKey: keys.find((key) => key.isPrimary)?.columns ?? [],
    uniqueKeys: keys.map((key) => key.columns),
  };
}

function namesOf(columns: { name: string }[]): string[] {
  return columns.map(({ name }) => name);
}

function toProcedure({
  arguments: all,
  returnColumns,
  defaultCount,
  ...row
}: ProcedureRow): Procedure {
  const names = all.map(([name]) => name);
  return {
    ...row,
    argumentTypes: new Map(all),
    returnColumns: new Map(returnColumns),
    returnsNothing: row.returnType === "void",
    requiredArguments: names.slice(0, names.length - defaultCount),
  };
}
