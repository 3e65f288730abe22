import { readFileSync } from "node:fs";
import { join } from "node:path";

import { describeTypes } from "../../local/schemaTypes";
import { sql } from "../../local/testing/readers";
import { readSchema } from "./rows";

test("every public table has row rules, and private ones have no reader", async () => {
  const open = await sql(
    `select oid::regclass::text as table
     from pg_class
     where relkind in ('r', 'p', 'v', 'm') and (
       relnamespace = 'public'::regnamespace and not relrowsecurity
       or relnamespace = 'private'::regnamespace
         and has_any_column_privilege('authenticated', oid, 'select, insert, update')
     )`,
  );
  expect(open).toEqual([]);
});

test("every procedure runs with the owner's rights and is called only by whom it is for", async () => {
  const forGuests = ["is_username_available"];
  const faulty = await sql(
    `select proname as procedure
     from pg_proc
     where pronamespace = 'public'::regnamespace and not (
       prosecdef
       and coalesce('search_path=""' = any (proconfig), false)
       and has_function_privilege('anon', oid, 'execute') = (proname = any ($1))
       and has_function_privilege('authenticated', oid, 'execute') = (proname not like 'service\\_%')
       and has_function_privilege('service_role', oid, 'execute') = (proname like 'service\\_%')
     )`,
    [forGuests],
  );
  expect(faulty).toEqual([]);
});

// Hosted projects refuse that to whoever comes through the API.
test("no procedure changes or deletes rows without saying which", async () => {
  const procedures = await sql<{ name: string; code: string }>(
    `select proname as name, regexp_replace(prosrc, '--[^\n]*', '', 'g') as code from pg_proc
     where pronamespace in ('public'::regnamespace, 'private'::regnamespace)`,
  );
  const sweeping = procedures.filter(({ code }) => {
    // A condition in parentheses is that of another query.
    const inner = /\((?!\s*(?:delete from|update)\s)[^()]*\)/g;
    while (inner.test(code)) code = code.replace(inner, "");
    const changes = /(?:^|;|\(|\b(?:begin|then|else|loop))\s*(?:delete from|update)\s[^;()]*/g;
    return code.match(changes)?.some((change) => !/\bwhere\b/.test(change));
  });
  expect(procedures.length).toBeGreaterThan(100);
  expect(sweeping.map(({ name }) => name)).toEqual([]);
});

// Without one, deleting a review or a reader searches whole tables.
test("every foreign key has an index that begins with its column", async () => {
  const missing = await sql(
    `select conrelid::regclass || '.' || attname as key
     from pg_constraint
     join pg_attribute on attrelid = conrelid and attnum = conkey[1]
     where contype = 'f'
       and connamespace in ('public'::regnamespace, 'private'::regnamespace)
       and not exists (
         select from pg_index
         where indrelid = conrelid and indkey[0] = attnum
           and coalesce(pg_get_expr(indpred, indrelid) = format('(%I IS NOT NULL)', attname), true)
       )`,
  );
  expect(missing).toEqual([]);
});

// Texts are what has a greatest length. A word that a reader looks up is never shared.
test("the copy of what is reported has every text of it", async () => {
  const missing = await sql<{ text: string }>(
    `select conrelid::regclass || '.' || attname as text
     from pg_constraint
     join pg_class c on c.oid = conrelid
     join pg_attribute on attrelid = conrelid and attnum = any (conkey)
     join pg_proc on proname = 'content_of'
     cross join format('from %s.%s (\\w+)', relnamespace::regnamespace, relname) as pattern
     where contype = 'c' and pg_get_constraintdef(pg_constraint.oid) like '%char_length%'
       and prosrc !~ (substring(prosrc from pattern) || '\\.' || attname || '\\M')`,
  );
  expect(missing.map(({ text }) => text)).toEqual(["book_notes.word"]);
});

test("the app's types are those of the schema", async () => {
  const types = describeTypes(await readSchema());
  const written = readFileSync(join(__dirname, "../../src/backend/schema.ts"), "utf8");
  if (written !== types) throw new Error("They have changed: run `npm run types:write`.");
});
