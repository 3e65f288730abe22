import { inferSchema, initParser } from "udsv";

import { sql } from "../local/testing/backend";
import { makeGoodreadsFile } from "../local/testing/exportFiles";
import { addReader } from "../local/testing/people";
import { toBatches } from "../src/backend/batches";
import { parseCsv } from "../src/transfer/import/csv";
import { IMPORT_BATCH_SIZE, parseImportFile } from "../src/transfer/import/importFile";
import { median } from "./measure";
import { inMs, printTable } from "./table";

export async function measureImport(): Promise<void> {
  measureReading();
  const small = await importLibrary(300);
  const large = await importLibrary(5000);
  printTable(
    ["A library from another service", "300 books", "5,000 books"],
    small.map(([step, time], index) => [step, inMs(time), inMs(large[index]?.[1])]),
  );
}

const RUNS = 15;

/** Beside the quickest parser of the package registry, which doesn't know quotes within a cell. */
function measureReading(): void {
  const book = { title: "Emma", author: "Jane Austen", isbn13: "9780141439587" };
  const books = makeGoodreadsFile(Array.from({ length: 10_000 }, () => book));
  const text = books.repeat(Math.ceil(10e6 / books.length)).slice(0, 10e6);
  const parsers = {
    "our parser": parseCsv,
    uDSV: (csv: string) => initParser(inferSchema(csv)).stringArrs(csv),
  };
  const times = Object.values(parsers).map((): number[] => []);
  for (let run = 0; run < RUNS; run++) {
    for (const [index, parse] of Object.values(parsers).entries()) {
      const startedAt = performance.now();
      parse(text);
      times[index]?.push(performance.now() - startedAt);
    }
  }
  printTable(
    ["10 MB of CSV", "time"],
    Object.keys(parsers).map((name, index) => [name, inMs(median(times[index] ?? []))]),
  );
}

/** Brings a library of this many books over; the steps with their times. */
async function importLibrary(count: number): Promise<[step: string, time: number][]> {
  const { client } = await addReader();
  const file = parseImportFile(await makeFile(count), "goodreads", "2026-01-01");
  if (!file.ok) throw new Error(file.problem);

  const call = async <Reply>(name: string, values: object): Promise<Reply> => {
    const { data, error } = await client.rpc(name, values);
    if (error) throw error;
    return data as Reply;
  };
  const steps: [string, number][] = [];
  const time = async (step: string, run: () => Promise<void>) => {
    const startedAt = performance.now();
    await run();
    steps.push([step, performance.now() - startedAt]);
  };

  const p_options = { reviews: "reviews", notes: "notes" };
  const p_import_id = await call<string>("start_library_import", {
    p_source: "goodreads",
    p_options,
  });
  await time("sending", async () => {
    for (const p_rows of toBatches(file.rows, IMPORT_BATCH_SIZE)) {
      await call("add_library_import_rows", { p_import_id, p_rows });
    }
    await call("finish_library_import_upload", { p_import_id });
  });
  await time("matching", async () => {
    const body = { importId: p_import_id };
    for (let status = "matching"; status === "matching";) {
      const { data } = await client.functions.invoke<{ status: string }>("process-library-import", {
        body,
      });
      status = data?.status ?? "failed";
    }
  });
  await time("the summary", () => call("get_library_import_summary", { p_import_id }));
  await time("adding", async () => {
    for (let remaining = 1; remaining > 0;) {
      ({ remaining } = await call<{ remaining: number }>("apply_library_import", { p_import_id }));
    }
  });
  await time("undoing", () => call("undo_library_import", { p_import_id }));
  return steps;
}

/** Of books in the catalog, which get an edition with an ISBN for it. */
async function makeFile(count: number): Promise<string> {
  const books = await sql<{ title: string; author: string; isbn13: string }>(
    `with chosen as (
       select work_id, title, name, private.isbn_13(body || x) as isbn_13
       from (
         select works.id as work_id, title, name, (100000000 + row_number() over (order by works.id))::text as body
         from public.works
         join public.work_authors on work_id = works.id
         join public.authors on authors.id = author_id
         where source = 'open_library'
         order by works.id
         limit $1
       ) work
       cross join unnest('{0,1,2,3,4,5,6,7,8,9,X}'::text[]) x
       where private.isbn_13(body || x) is not null
     ),
     added as (
       insert into public.editions (work_id, isbn_13, isbn_10, source, status)
       select work_id, isbn_13, private.isbn_10(isbn_13), 'open_library', 'verified' from chosen
     )
     select title, name as author, isbn_13 as isbn13 from chosen`,
    [count],
  );
  return makeGoodreadsFile(books);
}
