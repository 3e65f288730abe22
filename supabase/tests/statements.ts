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

/**
 * Adds a stored row once more, as it is and in the sender's own name, writes its values into all
 * rows, column by column, and removes all.
 */
async function writeTable(
  { name, insertable, updatable }: Table,
  owner: Reader,
): Promise<string[]> {
  const table = `public.${name}`;
  const [stored] = await sql<{ row: string }>(
    `select to_jsonb(one)::text as row from ${table} one order by one::text like $1 desc limit 1`,
    [`%${owner.id}%`],
  );
  const values = quote(stored?.row);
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

const quote = (text = "null") => `'${text.replaceAll("'", "''")}'`;
