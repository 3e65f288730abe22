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
  /** It names the columns of its answer, be it only one. */
  hasColumns: boolean;
  returnsNothing: boolean;
}

interface TableRow {
  name: string;
  columns: [string, string][];
  keys: { isPrimary: boolean; columns: string[] }[];
}

interface ProcedureRow {
  name: string;
  arguments: [string, string][];
  defaultCount: number;
  returnsSet: boolean;
  hasColumns: boolean;
  returnsNothing: boolean;
}

export async function readCatalog(database: PGlite): Promise<Catalog> {
  const tables = await database.query<TableRow>(`
    select c.relname as name,
      (select json_agg(json_build_array(a.attname, (select typname from pg_type where oid = a.atttypid))
                       order by a.attnum)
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
      coalesce(p.proargmodes && '{t,o,b}'::"char"[], false) as "hasColumns",
      p.prorettype = 'void'::regtype as "returnsNothing",
      (select coalesce(json_agg(json_build_array(
                p.proargnames[i], format_type(p.proargtypes[i - 1], null)) order by i), '[]')
       from generate_series(1, p.pronargs) i) as arguments
    from pg_proc p
    where p.pronamespace = 'public'::regnamespace and p.prokind = 'f'
      and p.prorettype <> 'trigger'::regtype`);

  return {
    tables: new Map(tables.rows.map((row) => [row.name, toTable(row)])),
    foreignKeys: foreignKeys.rows,
    procedures: procedures.rows.map(toProcedure),
  };
}

function columnNames(table: string, numbers: string): string {
  return `(select json_agg(a.attname order by place)
    from unnest(k.${numbers}) with ordinality as part(number, place)
    join pg_attribute a on a.attrelid = k.${table} and a.attnum = part.number)`;
}

function toTable({ name, columns, keys }: TableRow): Table {
  return {
    name,
    columns: new Map(columns),
    primaryKey: keys.find((key) => key.isPrimary)?.columns ?? [],
    uniqueKeys: keys.map((key) => key.columns),
  };
}

function toProcedure({ arguments: all, defaultCount, ...row }: ProcedureRow): Procedure {
  const names = all.map(([name]) => name);
  return {
    ...row,
    argumentTypes: new Map(all),
    requiredArguments: names.slice(0, names.length - defaultCount),
  };
}
