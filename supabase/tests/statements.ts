import { type Reader, sql } from "../../local/testing/readers";
import { type Call, listCalls } from "./calls";

// All that a client can ask of the database and change in it, whatever tables and procedures there are.
// Each statement gives a list of rows as JSON.

interface Statements {
  reads: string[];
  writes: string[];
}

/** Wants a database in which all rows are the owner's, or hang on them. */
export async function listStatements(owner: Reader): Promise<Statements> {
  const tables = await listTables();
  const calls = await listCalls([owner.username, "secret"]);
  const writes = await Promise.all(tables.map((table) => writeTable(table, owner)));
  return {
    reads: [...tables.flatMap(readTable), ...calls.filter((one) => one.isReadOnly).map(call)],
    writes: [...writes.flat(), ...calls.filter((one) => !one.isReadOnly).map(call)],
  };
}

function call({ name, values, returnsNothing }: Call): string {
  const passed = Object.entries(values).map(
    ([argument, value]) => `${argument} => ${quote(value)}`,
  );
  // A procedure may answer with null, where it has nothing to tell.
  const row = returnsNothing ? "'done'" : "coalesce(to_jsonb(answer), '{}')";
  return `select array(select ${row} from public.${name}(${passed.join()}) answer)`;
}

/** What clients may do with the columns of a table. */
interface Table {
  name: string;
  readable: string[];
  insertable: string[];
  updatable: string[];
}

function listTables(): Promise<Table[]> {
  const columns = (right: string) => `array(
    select quote_ident(attname) from pg_attribute
    where attrelid = c.oid and attnum > 0 and not attisdropped
      and has_column_privilege('authenticated', c.oid, attnum, '${right}'))`;
  return sql(
    `select relname as name, ${columns("select")} as readable, ${columns("insert")} as insertable,
       ${columns("update")} as updatable
     from pg_class c
     where relnamespace = 'public'::regnamespace and relkind in ('r', 'v')`,
  );
}

/** With the title of the book that a row is about, as the app asks for it. */
function readTable({ name, readable }: Table): string[] {
  if (readable.length === 0) return [];
  const title = "(select title from public.works where id = one.work_id) as book_title";
  const columns = [...readable, ...(readable.includes("work_id") ? [title] : [])];
  const rows = `select ${columns.join()} from public.${name} one`;
  return [`select array(select to_jsonb(row) from (${rows}) row)`];
}

/** A stored row, one that names the owner if there is any. */
async function findRow(table: string, owner: Reader): Promise<Record<string, unknown>> {
  const [stored] = await sql<{ row: Record<string, unknown> }>(
    `select to_jsonb(one) as row from public.${table} one order by one::text like $1 desc limit 1`,
    [`%${owner.id}%`],
  );
  return stored?.row ?? {};
}

/**
 * Adds a stored row once more, as it is and in the sender's own name, writes its values into all
 * rows, column by column, and removes all.
 */
async function writeTable(
  { name, insertable, updatable }: Table,
  owner: Reader,
): Promise<string[]> {
  const table = `public.${name}`;
  const values = quote(JSON.stringify(await findRow(name, owner)));
  const ownValues = `replace(${values}, '${owner.id}', auth.uid()::text)`;
  const asRow = (text: string) => `jsonb_populate_record(null::${table}, ${text}::jsonb)`;
  // Readers choose the ids of their own rows.
  const columns = insertable.filter((column) => column !== "id").join();
  const inserts = [values, ownValues].map(
    (text) => `insert into ${table} (${columns}) select ${columns} from ${asRow(text)}`,
  );
  return [
    ...(columns ? inserts : []),
    ...updatable.map((column) => `update ${table} set ${column} = (${asRow(values)}).${column}`),
    `delete from ${table}`,
  ].map((write) => `with written as (${write}) select '{}'::text[]`);
}

/** What takes the place of a stored value, where each row needs its own or an old one would be refused. */
const NEW_VALUES: Record<string, string> = {
  blocked_id: "many.profiles",
  id: "gen_random_uuid()",
  starts_at: "now() + interval '1 day'",
  status: "'upcoming'",
  tip: "'tip_' || number",
  year: "2100 + number",
};

/**
 * A list of this many new rows for each table that takes inserts, in the owner's name. They are like a stored row,
 * but each about another work, person and review of the numbered ones in `public.many`.
 */
export async function listLongInserts(owner: Reader, count: number): Promise<string[]> {
  const keys = await sql<{ table: string; column: string; target: string }>(
    `select conrelid::regclass::text as table, attname as column, relname as target
     from pg_constraint
     join pg_attribute on attrelid = conrelid and attnum = conkey[1]
     join pg_class on pg_class.oid = confrelid
     where contype = 'f' and relname in ('works', 'profiles', 'reviews')`,
  );
  const tables = (await listTables()).filter(({ insertable }) => insertable.length > 0);
  const inserts = tables.map(async ({ name, insertable }) => {
    const row = await findRow(name, owner);
    const values = insertable.map((column) => {
      const key = keys.find((one) => one.table === name && one.column === column);
      const isOwner = row[column] === owner.id || row[column] === null;
      if (key?.target === "profiles" && isOwner) return quote(owner.id);
      return key ? `many.${key.target}` : (NEW_VALUES[column] ?? `stored.${column}`);
    });
    return `with written as (
      insert into public.${name} (${insertable.join()})
      select ${values.join()}
      from public.many, jsonb_populate_record(null::public.${name}, ${quote(JSON.stringify(row))}) stored
      where number <= ${count}
    ) select '{}'::text[]`;
  });
  return Promise.all(inserts);
}

const quote = (text = "null") => `'${text.replaceAll("'", "''")}'`;
