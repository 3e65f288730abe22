import { sql } from "../../local/testing/readers";
import { readSchema } from "./rows";

/** A procedure with one set of arguments. Lists are written as Postgres writes them. */
export interface Call {
  name: string;
  values: Record<string, string>;
  isReadOnly: boolean;
  returnsNothing: boolean;
}

/**
 * Every procedure for clients, with all that its arguments could mean: a key takes each id to which
 * such keys lead, and a text the given ones and each word with which functions compare it.
 */
export async function listCalls(texts: string[]): Promise<Call[]> {
  const [{ procedures }, ids, words] = await Promise.all([readSchema(), listIds(), listWords()]);
  const valuesOf = (argument: string, type: string): string[] => {
    const values = isKey(argument)
      ? (ids.get(argument.replace(/^p_|s$/g, "").replace(/^(friend|member)_/, "user_")) ??
        ids.get("id") ??
        [])
      : (VALUES[type.replace("_", "")] ?? [...texts, ...(words.get(argument) ?? [])]);
    return values.map((value) => (type.startsWith("_") ? `{${value}}` : value));
  };
  return procedures
    .filter(({ name }) => !name.startsWith("service_"))
    .flatMap(({ name, argumentTypes, requiredArguments, isReadOnly, returnsNothing }) => {
      const choices = [...argumentTypes]
        .filter(([argument]) => isKey(argument) || requiredArguments.includes(argument))
        .map(([argument, type]) => ({ name: argument, values: valuesOf(argument, type) }));
      return combine(choices).map((values) => ({ name, values, isReadOnly, returnsNothing }));
    });
}

/** `p_club_id`, `p_work_ids` */
const isKey = (argument: string) => /_ids?$/.test(argument);

/** For arguments that are neither keys nor texts. */
const VALUES: Record<string, string[]> = {
  bool: ["true", "false"],
  date: ["2024-05-05"],
  int4: ["1"],
  jsonb: ["[]", "{}"],
  numeric: ["1"],
  timestamptz: ["2024-05-05T10:00:00Z"],
};

interface Choice {
  name: string;
  values: string[];
}

/** Each key with each other. The id of a new row and the rest take turns, else there were too many. */
function combine(choices: Choice[]): Call["values"][] {
  const inTurns = choices.filter(({ name }) => name === "p_id" || !isKey(name));
  const rounds = Math.max(1, ...inTurns.map(({ values }) => values.length));
  let calls = Array.from({ length: rounds }, (_, round): Call["values"] =>
    Object.fromEntries(
      inTurns.map(({ name, values }) => [name, values[round % values.length] ?? ""]),
    ),
  );
  for (const { name, values } of choices.filter((choice) => !inTurns.includes(choice))) {
    calls = calls.flatMap((call) => values.map((value) => ({ ...call, [name]: value })));
  }
  return calls;
}

/** The ids to which keys of a name lead; by "id" those of every table, which also give theirs a name. */
async function listIds(): Promise<Map<string, string[]>> {
  const columns = await sql<{ name: string; table: string; column: string }>(
    `select key.attname as name, confrelid::regclass::text as table, target.attname as column
     from pg_constraint
     join pg_attribute key on key.attrelid = conrelid and key.attnum = conkey[1]
     join pg_attribute target on target.attrelid = confrelid and target.attnum = confkey[1]
     where contype = 'f' and connamespace in ('public'::regnamespace, 'private'::regnamespace)
     union
     select name, attrelid::regclass::text, attname
     from pg_attribute
     join pg_class on pg_class.oid = attrelid
     cross join lateral (
       values ('id'), (regexp_replace(regexp_replace(relname, '^.*_', ''), 'ies$|s$', '') || '_id')
     ) named (name)
     where attname = 'id' and (name <> 'id' or atttypid = 'uuid'::regtype) and relkind = 'r'
       and relnamespace in ('public'::regnamespace, 'private'::regnamespace)`,
  );
  const ids = columns.map(
    ({ name, table, column }) => `select '${name}' as name, ${column}::text as id from ${table}`,
  );
  const rows = await sql<{ name: string; ids: string[] }>(
    `select name, array_agg(distinct id) as ids from (${ids.join(" union all ")}) one group by name`,
  );
  return new Map(rows.map(({ name, ids }) => [name, ids]));
}

/** The words that functions name in one breath with such an argument. */
async function listWords(): Promise<Map<string, string[]>> {
  const rows = await sql<{ name: string; words: string[] }>(
    `select name, array_agg(distinct word[1]) as words
     from pg_proc
     cross join unnest(proargnames) name
     cross join regexp_split_to_table(prosrc, ';') part
     cross join regexp_matches(part, '''([a-z_]+)''', 'g') word
     where pronamespace in ('public'::regnamespace, 'private'::regnamespace)
       and part ~ ('\\m' || name || '\\M')
     group by name`,
  );
  return new Map(rows.map(({ name, words }) => [name, words]));
}
