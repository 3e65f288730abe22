import { addReader, type Reader, sql } from "../../local/testing/readers";
import { addWork, insert, type Row } from "./rows";

let ada: Reader;

beforeEach(async () => {
  await sql("delete from private.discarded_files");
  ada = await addReader();
});

async function ask<Reply>({ client }: Reader, action: string, body: object = {}): Promise<Reply> {
  const { data, error } = await client.functions.invoke<Reply>("copy-covers", {
    body: { action, ...body },
  });
  if (!error) return data as Reply;
  const reply = (await (error as { context: Response }).context.json()) as { error: string };
  throw new Error(reply.error);
}

interface Begun {
  correctionId: string;
  status: string;
  uploads: { kind: string; signedUrl: string }[];
}

let keys = 0;

const begin = (reader: Reader, workId: string, suggested: object, more: object = {}) =>
  ask<Begun>(reader, "begin-correction", {
    ...{ workId, copyId: null, suggested, note: null, requestKey: `visit-${++keys}` },
    ...more,
  });

async function upload({ uploads }: Begun): Promise<void> {
  const headers = { "content-type": "image/jpeg" };
  for (const { signedUrl } of uploads) {
    await fetch(signedUrl, { method: "PUT", headers, body: "photo" });
  }
}

async function addOwned({ id }: Reader, values = {}): Promise<{ work: Row; copy: Row }> {
  const work = await addWork({ subtitle: "A Novel" });
  const edition = { work_id: work.id, source: "user", status: "verified", page_count: 320 };
  const edition_id = (await insert("editions", { ...edition, ...values })).id;
  return {
    work,
    copy: await insert("owned_copies", { user_id: id, work_id: work.id, edition_id }),
  };
}

test("a correction waits with its photos, is decided field by field, and its sender is told", async () => {
  const { work, copy } = await addOwned(ada);
  const suggested = { page_count: 336, subtitle: "", authors: ["Jane Austen", "A. Lady"] };
  const visit = { copyId: copy.id, requestKey: "one visit" };
  const begun = await begin(ada, work.id, suggested, visit);
  expect(begun.uploads.map(({ kind }) => kind)).toEqual(["front", "copyright", "last-page"]);
  await expect(ask(ada, "finish-correction", begun)).rejects.toThrow("correction_photos_missing");

  // Sent again, it is the same one.
  const again = await begin(ada, work.id, suggested, visit);
  expect(again.correctionId).toBe(begun.correctionId);
  await upload(again);
  const ben = await addReader();
  await expect(ask(ben, "finish-correction", again)).rejects.toThrow("correction_unavailable");
  await ask(ada, "finish-correction", again);
  await ask(ada, "finish-correction", again);
  expect(await begin(ada, work.id, suggested, visit)).toMatchObject({
    status: "pending",
    uploads: [],
  });
  expect(await ask(ada, "correction-state", { workId: work.id })).toEqual([
    { status: "pending", editionId: copy.edition_id },
  ]);
  await expect(begin(ada, work.id, suggested, { copyId: copy.id })).rejects.toThrow("already_open");

  const decide = (decisions: object) =>
    sql("select private.review_correction($1, $2, 'The title page says so.')", [
      begun.correctionId,
      decisions,
    ]);
  await expect(decide({ page_count: "accepted" })).rejects.toThrow("each suggested field");
  const decisions = { page_count: "accepted", subtitle: "declined", authors: "accepted" };
  await decide(decisions);
  await expect(decide(decisions)).rejects.toThrow("waits for review");

  expect(
    await sql(
      `select subtitle, page_count, (private.work_card(works.id)).authors
       from public.works join public.editions on work_id = works.id where works.id = $1`,
      [work.id],
    ),
  ).toEqual([{ subtitle: "A Novel", page_count: 336, authors: ["Jane Austen", "A. Lady"] }]);
  const decided = { decisions, reason: "The title page says so.", work_id: work.id };
  expect(await ask(ada, "updates-page")).toMatchObject({
    items: [{ ...decided, kind: "correction", decision: "partly_accepted" }],
  });
  expect(await ask(ada, "corrections-page")).toMatchObject({
    items: [{ ...decided, status: "partly_accepted", suggested, title: "Emma" }],
  });
});

test("photos go 30 days after the decision, and within hours when they are replaced or given up", async () => {
  const { copy } = await addOwned(ada);
  const daysLeft = async () => {
    const rows = await sql<{ days: number }>(
      `select round(extract(epoch from remove_after - now()) / 86400)::int as days
       from private.discarded_files order by id`,
    );
    return rows.map(({ days }) => days);
  };
  const draft = await ask<Begun & { submissionId: string }>(ada, "begin", { copyId: copy.id });
  const submission = await ask<Begun & { submissionId: string }>(ada, "restart", draft);
  expect(submission.submissionId).toBe(draft.submissionId);
  expect(await daysLeft()).toEqual([0, 0, 0, 30, 30, 30]);
  // Reading one's updates clears away what is due, also photos that arrived after they were given up.
  await ask(ada, "updates-page");
  await upload(draft);
  await sql("update private.discarded_files set remove_after = remove_after - interval '3 hours'");
  await ask(ada, "updates-page");
  const stored = "select name from storage.objects where starts_with(name, $1)";
  expect(await sql(stored, [draft.submissionId])).toEqual([]);
  await upload(submission);
  await ask(ada, "finish", submission);
  expect(await daysLeft()).toEqual([]);

  // What a reviewer has looked at can't become another photo.
  const [front] = submission.uploads;
  const second = await fetch(front?.signedUrl ?? "", {
    method: "PUT",
    headers: { "content-type": "image/jpeg" },
    body: "another",
  });
  expect(second.ok).toBe(false);

  const mira = await addReader({ isAdmin: true });
  const decision = { submissionId: submission.submissionId, decision: "rejected" };
  await expect(ask(mira, "review", { ...decision, reason: " " })).rejects.toThrow("invalid");
  await ask(mira, "review", { ...decision, reason: "Too dark" });
  expect(await daysLeft()).toEqual([30, 30, 30]);
  expect(await sql("select name from storage.objects where bucket_id = 'catalog-covers'")).toEqual(
    [],
  );
});

test.each([
  [{ page_count: 20_001 }, "invalid_page_count"],
  [{ page_count: "320" }, "invalid_page_count"],
  [{ published_year: 2101 }, "correction_invalid"],
  [{ authors: [] }, "correction_invalid"],
  [{ title: " " }, "correction_invalid"],
  [{ format: "Hardcover" }, "correction_invalid"],
  [{ format: null }, "correction_invalid"],
  [{ status: "verified" }, "correction_invalid"],
  [{}, "correction_invalid"],
  [{ title: "Emma", subtitle: "A Novel" }, "correction_nothing_changed"],
])("a correction that says %j is refused", async (suggested, refusal) => {
  const { work, copy } = await addOwned(ada);
  await expect(begin(ada, work.id, suggested, { copyId: copy.id })).rejects.toThrow(refusal);
});

test("an edition is corrected by those who own a copy, a book once everybody sees it", async () => {
  const ben = await addReader();
  const { work, copy } = await addOwned(ben);
  const pages = { page_count: 336 };
  for (const copyId of [null, copy.id]) {
    await expect(begin(ada, work.id, pages, { copyId })).rejects.toThrow("needs_edition");
  }
  const own = await addWork({ source: "user", status: "pending", submitted_by: ada.id });
  await expect(begin(ada, own.id, { title: "Emma!" })).rejects.toThrow("correction_unavailable");
});

test("ten covers and corrections a day are enough", async () => {
  const describe = async () =>
    begin(ada, (await addWork()).id, { description: "It is of another book" });
  for (let count = 0; count < 10; count++) expect((await describe()).status).toBe("pending");
  await expect(describe()).rejects.toThrow("catalog_daily_limit");
  const { copy } = await addOwned(ada);
  await expect(ask(ada, "begin", { copyId: copy.id })).rejects.toThrow("catalog_daily_limit");

  // The pages follow each other without a gap, also where times are equal.
  interface Page {
    items: { id: string }[];
    hasMore: boolean;
    nextCursor: object | null;
  }
  await sql("update private.catalog_corrections set created_at = '2026-05-01 10:00:00.123456'");
  const seen = new Set<string>();
  let cursor: object | null = null;
  do {
    const page: Page = await ask(ada, "corrections-page", { cursor, limit: 3 });
    for (const { id } of page.items) seen.add(id);
    cursor = page.nextCursor;
    expect(page.hasMore).toBe(cursor !== null);
  } while (cursor);
  expect(seen.size).toBe(10);
});

test("only admins learn what the catalog lacks", async () => {
  const isbn = "9780141439587";
  const work = await addWork({ title: "Emma" });
  await insert("editions", { work_id: work.id, isbn_13: isbn, source: "open_library" });
  await sql("select public.service_note_lookup($1, 'not_found')", [isbn]);
  await sql("select public.service_note_lookup('9780312429980', 'created')");
  await sql("select public.service_reject_match($1, 'OL1M', 'wrong_details')", [isbn]);

  const { error } = await ada.client.rpc("get_catalog_gap_counts");
  expect(error?.message).toBe("reviewers_only");
  const mira = await addReader({ isAdmin: true });
  const read = async (name: string, args = {}) =>
    (await mira.client.rpc(name, args)).data as unknown;
  expect(await read("get_catalog_gap_counts")).toEqual({ missing: 1, turnedDown: 1 });
  expect(await read("get_catalog_gaps", { p_include_resolved: false })).toMatchObject([
    { isbn_13: isbn, lookup_count: 1, was_turned_down: true, title: "Emma", work_id: work.id },
  ]);
  expect(await read("get_catalog_gaps", { p_include_resolved: true })).toHaveLength(2);
  expect(await read("get_rejected_book_matches")).toMatchObject([{ isbn_13: isbn, title: "Emma" }]);
});

test("new books and proposed editions wait in a list, until they are shown or left to their sender", async () => {
  const ben = await addReader();
  await sql("update public.works set status = 'verified' where status = 'pending'");
  const addBook = async ({ client }: Reader, p_title: string, p_isbn: string) => {
    const book = { p_title, p_isbn, p_author_names: ["Mira"] };
    const { data, error } = await client.rpc("submit_book", book);
    return (data as string | null) ?? error?.message;
  };
  const mill = await addBook(ada, "The Mill at Ostrow", "9780141439587");
  const advert = await addBook(ada, "Cheap pills", "9780141439518");
  const known = await addWork({ source: "isbndb", status: "pending" });
  const edition = await ask<string>(ada, "propose-edition", {
    ...{ workId: known.id, details: { publisher: "Wren" }, requestKey: "edition" },
  });
  // The ISBN of another book is refused, also when that book came in the meantime.
  const propose = (isbn: string) =>
    ask<string>(ada, "propose-edition", {
      ...{ workId: known.id, details: { isbn }, requestKey: isbn },
    });
  const cranford = { work_id: (await addWork()).id, source: "open_library", status: "verified" };
  await insert("editions", { ...cranford, isbn_13: "9780140449136" });
  await expect(propose("9780140449136")).rejects.toThrow("isbn_taken");
  const late = await propose("9780140449266");
  await insert("editions", { ...cranford, isbn_13: "9780140449266" });
  await expect(sql("select private.review_book($1, true)", [late])).rejects.toThrow("isbn_taken");
  await sql("select private.review_book($1, false)", [late]);

  const listWaiting = async () =>
    (await sql("select id from private.books_to_review")).map(({ id }) => id);
  expect(await listWaiting()).toEqual([mill, advert, known.id, edition]);

  const review = (id: unknown, isAccepted: boolean) =>
    sql("select private.review_book($1, $2)", [id, isAccepted]);
  await review(mill, true);
  await review(known.id, true);
  await review(advert, false);
  // What a reader has proposed for a book isn't accepted with it.
  expect(await listWaiting()).toEqual([edition]);
  await review(edition, true);
  await expect(review(mill, false)).rejects.toThrow("waits for review");

  expect(await addBook(ben, "The Mill", "9780141439587")).toBe(mill);
  expect((await ben.client.from("editions").select().eq("id", edition)).data).toHaveLength(1);
  // What was declined stays with its sender, and keeps its ISBN from nobody.
  const { data: found } = await ada.client.rpc("search_catalog_books", {
    ...{ p_query: "cheap pills", p_with_typed: true },
  });
  expect(found).toMatchObject([{ work_id: advert }]);
  expect((await ben.client.from("works").select().eq("id", advert)).data).toEqual([]);
  expect(await addBook(ben, "Pride and Prejudice", "9780141439518")).not.toMatch(/waiting|already/);
  await ask(ada, "propose-edition", {
    ...{ workId: advert, details: { isbn: "9780141439600" }, requestKey: "advert" },
  });
  expect(await addBook(ben, "Two Cities", "9780141439600")).not.toMatch(/waiting|already/);
});
