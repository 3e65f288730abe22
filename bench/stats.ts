import { sql } from "../local/testing/backend";
import { addReader, type Reader } from "../local/testing/people";
import { medianTime } from "./measure";
import { inMs, printTable } from "./table";

/** What the stats page asks for. */
export async function measureStats(): Promise<void> {
  const { client } = await addYearsOfReading(2000);
  const rows: string[][] = [];
  for (const [name, procedure] of [
    ["the year", "get_reading_stats"],
    ["its books", "get_year_books"],
    ["with others", "get_reading_together"],
    ["all time", "get_lifetime_stats"],
  ] as const) {
    rows.push([name, inMs(await medianTime(() => client.rpc(procedure)))]);
  }
  printTable(["Stats over ten years and 2,000 books", "time"], rows);
}

/** A reader who has finished this many books in the last ten years, and logged ten evenings of each. */
async function addYearsOfReading(count: number): Promise<Reader> {
  const reader = await addReader();
  const books = "(select id from public.works order by id limit $1) book";
  await sql(
    `insert into public.editions (work_id, source, status, page_count)
     select id, 'open_library', 'verified', pages from ${books} cross join unnest('{280,300,320}'::int[]) pages`,
    [count],
  );
  await sql(
    `insert into public.work_genres (work_id, genre_slug)
     select id, slug from ${books} cross join unnest('{classics,fantasy,humor}'::text[]) slug
     on conflict do nothing`,
    [count],
  );
  await sql(
    `with finished as (
       insert into public.readings (user_id, work_id, started_on, finished_on)
       select $2, id, day - 9, day
       from ${books}
       cross join lateral (select current_date - abs(hashtext(id::text)) % 3650 as day) finish
       returning id, started_on
     )
     insert into public.progress_updates (reading_id, recorded_on, page)
     select id, started_on + evening, evening * 30 from finished cross join generate_series(0, 9) evening`,
    [count, reader.id],
  );
  return reader;
}
