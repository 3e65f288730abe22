import { addReader, sql } from "../../local/testing/readers";
import { addWork, insert } from "./rows";

// When the read began; new status, today, finished on, precision, undated; the read as it then stands.
test.each([
  [null, ["finished", "2024-05-10"], "– 2024-05-10 day"],
  ["2024-05-01", ["finished", "2024-05-10"], "2024-05-01 – 2024-05-10 day"],
  // The reader has flown west: the end moves to the start.
  ["2024-05-11", ["finished", "2024-05-10"], "2024-05-11 – 2024-05-11 day"],
  ["2024-05-11", ["did_not_finish", "2024-05-10"], "2024-05-11 – stopped 2024-05-11"],
  [
    "2024-05-31",
    ["finished", "2024-06-10", "2024-05-17", "month"],
    "2024-05-31 – 2024-05-01 month",
  ],
  ["2024-06-01", ["finished", "2024-06-10", "2024-05-17", "month"], "– 2024-05-01 month"],
  ["2024-05-01", ["finished", "2024-05-10", null, null, true], "2024-05-01 – undated"],
  ["2024-05-01", ["not_started", "2024-05-10"], undefined],
])("a read begun on %s, then %j: %s", async (startedOn, change, expected) => {
  const { id } = await addReader();
  const work = await addWork();
  if (startedOn) {
    await sql("select private.set_status($1, $2, 'reading', $3)", [id, work.id, startedOn]);
  }
  const [status, today, finishedOn = null, precision = "day", isUndated = false] = change;
  await sql("select private.set_status($1, $2, $3, $4, $5, $6, $7)", [
    id,
    work.id,
    status,
    today,
    finishedOn,
    precision,
    isUndated,
  ]);

  const reads = await sql<{ read: string }>(
    `select concat_ws(' ', started_on, '–',
       finished_on || ' ' || finished_on_precision,
       'stopped ' || stopped_on,
       case when is_finished_undated then 'undated' end) as read
     from public.readings where user_id = $1`,
    [id],
  );
  expect(reads.map(({ read }) => read)).toEqual(expected ? [expected] : []);
});

test.each([
  ["reading", { user_books: { status: "reading" }, owned_copies: {} }],
  ["stopped", { user_books: { status: "did_not_finish" }, wishlist_items: {} }],
  ["collection", { user_books: { status: "not_started" }, owned_copies: {}, wishlist_items: {} }],
  ["wishlist", { wishlist_items: {}, readings: { finished_on: "2024-05-01" } }],
  ["finished", { readings: { is_finished_undated: true } }],
  [undefined, { user_books: { status: "not_started" }, book_favorites: {}, readings: {} }],
])("the place %s comes from %j", async (place, rows) => {
  const { id } = await addReader();
  const work = await addWork();
  for (const [table, values] of Object.entries(rows)) {
    await insert(table, { user_id: id, work_id: work.id, ...values });
  }
  const [book] = await sql("select place from private.library($1)", [id]);
  expect(book?.place).toBe(place);
});
