/*
 * Runs the three reads against the local test backend, first as an ordinary reader, who is refused
 * each time, then as an admin. The rows are written beforehand, past the functions under test.
 */
import { sql } from "../../../local/testing/backend";
import { addReader, signInAs } from "../../../local/testing/readers";
import { addWork, insert } from "../../../supabase/tests/rows";
import { getCatalogGapCounts, getCatalogGaps, getRejectedMatches } from "./catalogGaps";

test("admins alone see which books were looked for in vain, and what the catalog has by now", async () => {
  const [ada, mira] = await Promise.all([addReader(), addReader({ isAdmin: true })]);
  const work_id = (await addWork()).id;
  await insert("editions", { work_id, isbn_13: "9780141439587", source: "user" });
  // The first ISBN is unresolved although an edition has it, so it comes with a book. The second
  // is resolved, has no edition and was last seen a day earlier.
  await sql(`insert into private.catalog_lookups (isbn_13, lookup_count, first_seen_at, last_seen_at, resolved_at)
    values ('9780141439587', 3, now(), now(), null), ('9794000990034', 1, now(), now() - interval '1 day', now())`);

  await signInAs(ada);
  for (const read of [() => getCatalogGaps(true), getRejectedMatches, getCatalogGapCounts]) {
    await expect(read()).rejects.toThrow();
  }

  await signInAs(mira);
  expect(await getCatalogGapCounts()).toEqual({ missing: 1, turnedDown: 0 });
  expect(await getRejectedMatches()).toEqual([]);
  expect(await getCatalogGaps(false)).toMatchObject([
    { isbn13: "9780141439587", lookupCount: 3, book: { workId: work_id, title: "Emma" } },
  ]);
  // The filled gap comes second, as it was seen less recently. An offset of 2 is past both rows.
  expect(await getCatalogGaps(true)).toMatchObject([{}, { isbn13: "9794000990034", book: null }]);
  expect(await getCatalogGaps(true, 2)).toEqual([]);
});
