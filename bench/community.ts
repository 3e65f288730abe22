import { readFileSync } from "node:fs";
import { join } from "node:path";

import { sql, takeRealPostgres } from "../local/testing/backend";
import { median } from "./measure";
import { inMs, printTable } from "./table";

/** What the app asks for most often: at each start, on each tab, in each chat and on each book's page. */
const QUESTIONS: [name: string, query: string][] = [
  ["get_unread_summary", "public.get_unread_summary()"],
  ["get_inbox", "public.get_inbox('inbox')"],
  ["get_messages", "public.get_messages((select id from chat))"],
  ["get_all_books", "public.get_all_books()"],
  ["get_my_library_counts", "public.get_my_library_counts()"],
  ["start_discover_session", "public.start_discover_session('{}')"],
  ["get_book_review_page", "public.get_book_review_page((select id from book), 'all')"],
  ["get_book_friend_readers", "public.get_book_friend_readers((select id from book))"],
  ["search_catalog_books", "public.search_catalog_books((select title from book))"],
  ["get_profile", "public.get_profile('reader78')"],
  ["the meetings to come", "public.club_events where starts_at > now()"],
  [
    "a message, for 2,000 who are online",
    `(select set_config('request.jwt.claims', jsonb_build_object('sub', md5('reader ' || n)::uuid)::text, true),
        private.can_see_message((select id from chat), md5('reader 77')::uuid, null)
      from generate_series(1, 2000) n) online`,
  ],
];

const RUNS = 7;

/** Times the busiest procedures in a large community, and names the tables that one reads from end to end. */
export async function measureCommunity(): Promise<void> {
  await takeRealPostgres();
  for (const file of ["largeCatalog.sql", "largeCommunity.sql", "watchedQuery.sql"]) {
    await sql(readFileSync(join(__dirname, file), "utf8"));
  }
  const rows: string[][] = [];
  for (const [name, query] of QUESTIONS) {
    const first = await watch(query);
    const later: Watched[] = [];
    while (later.length < RUNS) later.push(await watch(query));
    const time = median(later.map((run) => run.time));
    rows.push([name, inMs(first.time), inMs(time), later[0]?.tables ?? "none"]);
  }
  printTable(["20,000 readers, 1,000,000 books", "first", "later", "tables read whole"], rows);
}

interface Watched {
  time: number;
  tables: string | null;
}

async function watch(query: string): Promise<Watched> {
  const [watched] = await sql<Watched>("select * from bench.watch($1)", [query]);
  if (!watched) throw new Error("Nothing was measured.");
  return watched;
}
