/*
 * Tests the data interface from the outside, through real clients and a real database. The tables
 * and procedures are made once, their rows are put back before each test, and everything is
 * dropped at the end. Most requests come from one signed-in reader under row rules; a guest and
 * the service client show how rights differ. The expected numbers follow from the few rows in
 * `beforeEach`, so a change there touches many tests.
 */
import { addReader, guestClient, type Reader, serviceClient, sql } from "../testing/readers";

/**
 * Set in `beforeAll`, after the tables of `test.each` are evaluated. Their entries are therefore
 * functions that use it when the test runs.
 */
let ada: Reader;

// The tables cover the kinds of relation. `t_books` has two keys to `t_shelves`, so embedding one
// in the other is ambiguous without a key name. The primary key of `t_covers` is its foreign key,
// which makes it to-one. `t_ownerships` joins shelves and owners through its primary key.
beforeAll(async () => {
  // `secret` is missing from the select grant but may be inserted, and the policy hides the shelf
  // named 'hidden' from signed-in readers. `t_two` has two forms that both fit a call with `p_a`
  // alone. `t_many` returns more rows than one answer holds. `t_forget_all` is declared stable and
  // deletes through a second function, so that the write is met by a read-only transaction.
  await sql(`
    create table public.t_shelves (
      id int primary key, name text not null unique, tags text[] not null default '{}',
      size bigint, made_at timestamptz, details jsonb, secret text
    );
    create table public.t_books (
      id int primary key, title text, shelf_id int references public.t_shelves on delete cascade,
      old_shelf_id int constraint old_shelf references public.t_shelves
    );
    create table public.t_labels (
      shelf_id int references public.t_shelves on delete cascade,
      kind text, place int, primary key (shelf_id, kind)
    );
    create table public.t_covers (
      shelf_id int primary key references public.t_shelves on delete cascade, colour text
    );
    create table public.t_owners (id int primary key, name text);
    create table public.t_ownerships (
      shelf_id int references public.t_shelves on delete cascade,
      owner_id int references public.t_owners, primary key (shelf_id, owner_id)
    );
    alter table public.t_shelves enable row level security;
    grant select (id, name, tags, size, made_at, details), insert, update, delete
      on public.t_shelves to authenticated;
    create policy "all but hidden" on public.t_shelves to authenticated using (name <> 'hidden');
    grant select on public.t_shelves to service_role;
    grant select on public.t_books, public.t_covers, public.t_owners, public.t_ownerships
      to authenticated;
    grant select, insert, update on public.t_labels to authenticated;

    create function public.t_add(p_a int, p_b int default 10) returns int language sql
      as 'select p_a + p_b';
    create function public.t_rows(p_ids uuid[], p_details jsonb) returns table (id uuid, details jsonb)
      language sql as 'select unnest(p_ids), p_details';
    create function public.t_nothing() returns void language sql as '';
    create function public.t_refuse() returns jsonb language plpgsql
      as $$ begin raise exception 'list_not_found'; end $$;
    create function public.t_two(p_a int) returns int language sql as 'select p_a';
    create function public.t_two(p_a int, p_b int default 1) returns int language sql
      as 'select p_a';
    create function public.t_many() returns setof int language sql
      as 'select generate_series(1, 6000)';
    create function public.t_forget() returns void language sql security definer
      as 'delete from public.t_owners';
    create function public.t_forget_all() returns void language sql stable security definer
      as 'select public.t_forget()';
    grant execute on function public.t_add, public.t_rows, public.t_nothing, public.t_refuse,
      public.t_many, public.t_forget_all to authenticated;
  `);
  ada = await addReader();
});

// The cascade also empties the tables that point at shelves and owners. The values are chosen to
// break careless handling: the largest integer that a JavaScript number counts up to without gaps,
// a time with microseconds, and names and tags with commas, brackets and quotes. Book 4 stands on
// the hidden shelf, book 3 on none.
beforeEach(() =>
  sql(`
    truncate public.t_shelves, public.t_owners cascade;
    insert into public.t_shelves (id, name, tags, size, made_at, details) values
      (1, 'a', '{x,"y, \\"z\\""}', 9007199254740991, '2024-01-01T00:00:00.123456Z', '{"n": 1}'),
      (2, 'b', '{x}', null, null, null), (3, 'c (d), "e"', '{}', 5, '2024-01-02', null),
      (4, 'hidden', '{}', 1, null, null);
    insert into public.t_books values
      (1, 'One', 1, 2), (2, 'Two', 1, null), (3, 'Lost', null, null), (4, 'Dark', 4, null);
    insert into public.t_labels values (1, 'new', 1), (1, 'old', 2);
    insert into public.t_covers values (1, 'red');
    insert into public.t_owners values (1, 'Ida');
    insert into public.t_ownerships values (1, 1);
  `),
);

// `t_two` is dropped by its arguments, because the bare name would fit both forms.
afterAll(() =>
  sql(`drop table public.t_shelves, public.t_books, public.t_labels, public.t_covers,
         public.t_owners, public.t_ownerships;
       drop function public.t_add, public.t_rows, public.t_nothing, public.t_refuse,
         public.t_two(int), public.t_two(int, int), public.t_many, public.t_forget_all, public.t_forget`),
);

/**
 * Builds a new query at each call, since filters are added to the query itself.
 */
const shelves = (columns = "id") => ada.client.from("t_shelves").select(columns);

test("columns keep their exact values, and hidden rows stay hidden", async () => {
  const { data } = await shelves("id, title:name, tags, size, made_at, details").order("id");
  // Four shelves are stored, but the policy leaves three.
  expect(data).toHaveLength(3);
  expect(data?.[0]).toEqual({
    id: 1,
    title: "a",
    tags: ["x", 'y, "z"'],
    size: 9007199254740991,
    made_at: "2024-01-01T00:00:00.123456+00:00",
    details: { n: 1 },
  });
});

// An entry has a name, a function that adds the filter, and the ids expected in order. Shelf 4 is
// hidden, so `neq` 2 with `gte` 2 leaves just 3. The time filter lies one microsecond above shelf
// 1 and would fail if times were cut to milliseconds. In the nested `or`, each shelf comes in by
// its own branch: 2 by its id, 1 by name and size, 3 by its time; the size of 3 is 5 and so not
// above 5.
test.each<[string, (query: ReturnType<typeof shelves>) => PromiseLike<unknown>, number[]]>([
  ["eq", (query) => query.eq("name", 'c (d), "e"'), [3]],
  ["neq and gte", (query) => query.neq("id", 2).gte("id", 2), [3]],
  ["gt and lte", (query) => query.gt("id", 1).lte("id", 2), [2]],
  ["lt on a time", (query) => query.lt("made_at", "2024-01-01T00:00:00.123457+00:00"), [1]],
  ["is null", (query) => query.is("size", null), [2]],
  ["not is null", (query) => query.not("size", "is", null), [1, 3]],
  ["in", (query) => query.in("name", ["b", "c (d), e"]), [2]],
  ["in nothing", (query) => query.in("id", []), []],
  ["contains", (query) => query.contains("tags", ["x", '"y, \\"z\\""']), [1]],
  [
    "or with nesting",
    (query) =>
      query.or(
        'id.eq.2,and(name.in.(a,"c (d), \\"e\\""),size.gt.5,not.or(id.eq.9)),made_at.gt."2024-01-01T12:00:00+00:00"',
      ),
    [1, 2, 3],
  ],
  ["or with not", (query) => query.or("and(id.not.eq.1,size.not.is.null)"), [3]],
  ["SQL as a value", (query) => query.eq("name", "a' or true --"), []],
])("filter: %s", async (_, filter, ids) => {
  const { data, error } = (await filter(shelves().order("id"))) as Awaited<
    ReturnType<typeof shelves>
  >;
  // Checked before the rows, so that a refused query shows its error instead of a puzzling null.
  expect(error).toBeNull();
  expect(data).toEqual(ids.map((id) => ({ id })));
});

test("order, range and count", async () => {
  // Sizes are 9007199254740991, null and 5. Descending order alone would put null first in
  // PostgreSQL, so the request has to carry `nullslast`.
  const sorted = await shelves().order("size", { ascending: false, nullsFirst: false });
  expect(sorted.data).toEqual([{ id: 1 }, { id: 3 }, { id: 2 }]);

  // The range covers the second row alone, while the count still tells of all three visible rows.
  const page = await ada.client
    .from("t_shelves")
    .select("id", { count: "exact" })
    .order("id")
    .range(1, 1);
  expect([page.data, page.count]).toEqual([[{ id: 2 }], 3]);

  const onlyCount = { count: "exact", head: true } as const;
  // A count of zero with offset 0 is a normal answer, not a range that cannot be satisfied.
  const none = await ada.client.from("t_shelves").select("id", onlyCount).eq("id", 9);
  expect([none.data, none.count]).toEqual([null, 0]);
});

test("one row or an error", async () => {
  expect((await shelves("name").eq("id", 2).single()).data).toEqual({ name: "b" });
  // No row is fine for `maybeSingle`, but an error for `single` below.
  expect((await shelves().eq("id", 9).maybeSingle()).data).toBeNull();
  const { error, status } = await shelves().eq("id", 9).single();
  expect([status, error]).toEqual([
    406,
    {
      code: "PGRST116",
      message: "Cannot coerce the result to a single JSON object",
      details: "The result contains 0 rows",
      hint: null,
    },
  ]);
});

test("embedded tables", async () => {
  // `t_labels` is embedded twice, once under an alias. The filter on `labels.place` touches that
  // one alone: it shows one label, while the other still counts 2. Shelf 2 stays in the answer
  // with an empty list. `t_covers` comes as an object or null, the to-many relations as lists.
  const { data, error } = await shelves(
    "id, labels:t_labels(kind), t_labels(count), t_covers(colour), t_books!t_books_shelf_id_fkey(title)",
  )
    .eq("labels.place", 2)
    .order("id")
    .limit(2);
  expect(error).toBeNull();
  expect(data).toEqual([
    {
      id: 1,
      labels: [{ kind: "old" }],
      t_labels: [{ count: 2 }],
      t_covers: { colour: "red" },
      t_books: [{ title: "One" }, { title: "Two" }],
    },
    { id: 2, labels: [], t_labels: [{ count: 0 }], t_covers: null, t_books: [] },
  ]);

  // A hidden shelf is null around its book, and `inner` leaves the book out.
  const from = ada.client.from("t_books");
  // Book 3 has no shelf and book 4 a hidden one; the reader cannot tell the two apart.
  const outer = await from.select("id,t_shelves!t_books_shelf_id_fkey(name)").gt("id", 2);
  expect(outer.data).toEqual([
    { id: 3, t_shelves: null },
    { id: 4, t_shelves: null },
  ]);
  // The filter names the hidden shelf too, yet book 4 stays out, since row rules also hold inside
  // embedded tables.
  const inner = await from
    .select("id,t_shelves!t_books_shelf_id_fkey!inner(name)")
    .in("t_shelves.name", ["a", "hidden"]);
  expect(inner.data?.map(({ id }) => id as number)).toEqual([1, 2]);

  // No key links owners and shelves directly; the way goes over `t_ownerships`.
  const overTable = await ada.client.from("t_owners").select("name,t_shelves(id)");
  expect(overTable.data).toEqual([{ name: "Ida", t_shelves: [{ id: 1 }] }]);
});

test("insert, update and delete", async () => {
  const table = () => ada.client.from("t_shelves");
  // The reader may write `secret` without being able to read it. This works because no rows are
  // asked back.
  const plain = await table().insert({ id: 5, name: "e", secret: "s" });
  expect([plain.status, plain.data]).toEqual([201, null]);

  const list = [
    { id: 6, name: "f", tags: ["a,b"] },
    { id: 7, name: "g", tags: [], size: 2 },
  ];
  // The rows have different keys. The client sends the union of them as `columns`, so `size` is
  // written for row 7 and is null for row 6.
  const added = await table().insert(list).select("id,tags,size,t_labels(kind)");
  expect([added.status, added.data]).toEqual([
    201,
    [
      { id: 6, tags: ["a,b"], size: null, t_labels: [] },
      { id: 7, tags: [], size: 2, t_labels: [] },
    ],
  ]);

  // The changed row no longer fits its own filter.
  const changed = await table()
    .update({ name: "new", details: { a: [1] } })
    .eq("name", "a");
  // Without a `select` the answer has no body.
  expect(changed.status).toBe(204);
  const renamed = await table().update({ name: "b2" }).eq("name", "b").select("id,name").single();
  expect(renamed.data).toEqual({ id: 2, name: "b2" });

  // Two rows change where one is allowed. The refusal must undo the update, which the next read
  // proves: no shelf has size 0.
  const takenBack = await table().update({ size: 0 }).in("id", [5, 6]).select("id").single();
  expect(takenBack.status).toBe(406);
  expect((await shelves().eq("size", 0)).data).toEqual([]);

  expect((await table().delete().eq("id", 5).select("id")).data).toEqual([{ id: 5 }]);
  // A hidden row is simply not found, so deleting it gives an empty list and no error.
  expect((await table().delete().eq("name", "hidden").select("id")).data).toEqual([]);
  // An update without a filter is refused rather than applied to the whole table.
  expect((await table().update({ size: 3 })).error?.code).toBe("21000");
});

test("writes are counted", async () => {
  const table = () => ada.client.from("t_shelves");
  const counted = { count: "exact" } as const;
  expect((await table().insert({ id: 5, name: "e" }, counted)).count).toBe(1);
  // Shelves 2, 3 and 5 are counted; 4 matches the filter but is hidden.
  expect((await table().update({ size: 0 }, counted).gt("id", 1)).count).toBe(3);
  expect((await table().update({ size: 1 }, counted).gt("id", 2).select("id")).count).toBe(2);

  // Tries to change the same three shelves under a given upper bound.
  const changeAtMost = (most: number) =>
    table()
      .update({ size: 7 })
      .gt("id", 1)
      .setHeader("prefer", `handling=strict,max-affected=${most}`);
  expect((await changeAtMost(2)).error?.code).toBe("PGRST124");
  // The refused change left nothing behind. A bound of exactly three then passes.
  expect((await shelves().eq("size", 7)).data).toEqual([]);
  expect((await changeAtMost(3)).status).toBe(204);
});

test("upserts merge every sent column, or leave the row", async () => {
  const labels = () => ada.client.from("t_labels");
  const rows = [
    { shelf_id: 1, kind: "new", place: 7 },
    { shelf_id: 2, kind: "new", place: 8 },
  ];
  // Without named conflict columns the primary key decides: the first row exists and goes from
  // place 1 to 7, the second is new.
  const merged = await labels().upsert(rows).select("place");
  expect(merged.data).toEqual([{ place: 7 }, { place: 8 }]);

  const options = { onConflict: "shelf_id,kind", ignoreDuplicates: true };
  // The row exists, so it is skipped and does not appear among the returned rows.
  const ignored = await labels()
    .upsert({ ...rows[0], place: 9 }, options)
    .select();
  expect([ignored.error, ignored.data]).toEqual([null, []]);
});

test("procedures", async () => {
  const { client } = ada;
  // The missing `p_b` takes its default: 1 + 10 = 11. The explicit null below is passed on
  // instead, and the sum is null.
  expect((await client.rpc("t_add", { p_a: 1 })).data).toBe(11);
  expect((await client.rpc("t_add", { p_a: 1, p_b: null })).data).toBeNull();
  expect(await client.rpc("t_nothing")).toMatchObject({ status: 204, error: null });

  const id = "00000000-0000-4000-8000-000000000001";
  const rows = await client.rpc("t_rows", { p_ids: [id], p_details: { a: [1, "b"] } });
  expect(rows.data).toEqual([{ id, details: { a: [1, "b"] } }]);

  // The procedure yields 6000 rows; the answer stops at 5000, but the count covers them all.
  const many = await client.rpc("t_many", {}, { count: "exact" });
  expect([many.data?.length, many.data?.[4999], many.count]).toEqual([5000, 5000, 6000]);
});

// An entry has a name, a request, and the status and code expected. Codes with `PGRST` are made by
// the interface; the five-character ones are passed on from the database. The same code 42501
// gives 403 to a signed-in reader and 401 to a guest, who might gain the right by signing in.
test.each<[string, () => PromiseLike<{ status: number; error: unknown }>, number, string]>([
  ["text for a number", () => shelves().eq("id", "x"), 400, "22P02"],
  ["a byte that no text holds", () => shelves().eq("name", "\0"), 400, "22021"],
  ["an unknown column", () => shelves("nope"), 400, "42703"],
  ["SQL as a column", () => shelves('id" from auth.users --'), 400, "PGRST100"],
  ["an unknown table", () => ada.client.from("nope").select(), 404, "PGRST205"],
  ["a column without rights", () => shelves("secret"), 403, "42501"],
  [
    "a column without rights, as a guest",
    () => guestClient().from("t_books").select(),
    401,
    "42501",
  ],
  ["no relation", () => shelves("id,profiles(id)"), 400, "PGRST200"],
  ["two relations", () => shelves("id,t_books(id)"), 300, "PGRST201"],
  [
    "a filter by the table of a renamed relation",
    () => shelves("id,labels:t_labels(kind)").eq("t_labels.kind", "old"),
    400,
    "PGRST108",
  ],
  ["another schema", () => ada.client.schema("private").from("settings").select(), 406, "PGRST106"],
  ["another form", () => shelves().csv(), 406, "PGRST107"],
  ["a plan", () => shelves().explain(), 406, "PGRST107"],
  ["a taken key", () => ada.client.from("t_shelves").insert({ id: 1, name: "z" }), 409, "23505"],
  [
    "a missing parent",
    () => ada.client.from("t_labels").insert({ shelf_id: 9, kind: "" }),
    409,
    "23503",
  ],
  ["a raised refusal", () => ada.client.rpc("t_refuse"), 400, "P0001"],
  ["a missing argument", () => ada.client.rpc("t_add"), 404, "PGRST202"],
  ["two procedures that fit", () => ada.client.rpc("t_two", { p_a: 1 }), 300, "PGRST203"],
  ["a write in a stable procedure", () => ada.client.rpc("t_forget_all"), 400, "25006"],
  ["a procedure without rights", () => guestClient().rpc("t_nothing"), 401, "42501"],
  [
    "an offset past the end",
    () => ada.client.from("t_shelves").select("id", { count: "exact" }).range(9, 9),
    416,
    "PGRST103",
  ],
])("refused: %s", async (_, ask, status, code) => {
  // Messages and details are left open, so their wording can change without breaking these tests.
  expect(await ask()).toMatchObject({ status, error: { code } });
});

test("the secret key passes over row rules", async () => {
  // Shelf 4 is the one that the reader's policy hides. The service role still needs its own select
  // grant, given in `beforeAll`.
  const { data } = await serviceClient().from("t_shelves").select("name").eq("id", 4);
  expect(data).toEqual([{ name: "hidden" }]);
});
