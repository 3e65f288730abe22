import { addReader, type Reader, sql } from "../../local/testing/readers";
import { EXPORT_AREAS } from "../../src/transfer/export/exportAreas";
import { addWork, insert, type Row } from "./rows";
import { buildWorld, secretOf } from "./world";

interface Page {
  rows: Record<string, unknown>[];
  next: string | null;
}

async function readPage(reader: Reader, args: Record<string, unknown>): Promise<Page> {
  const { data, error } = await reader.client.rpc("get_my_export_page", args);
  if (error) throw new Error(error.message);
  return data as Page;
}

async function readArea(reader: Reader, area: string, pageSize: number) {
  const rows: Page["rows"] = [];
  let after: string | null | undefined;
  while (after !== null) {
    const page = await readPage(reader, { p_area: area, p_after: after, p_limit: pageSize });
    rows.push(...page.rows);
    after = page.next;
  }
  return rows;
}

test("readers get all that is theirs, in pages of any size, and nothing of others", async () => {
  const { owner } = await buildWorld();
  const stranger = await addReader();
  await sql(
    `insert into public.review_replies (review_id, user_id, body)
     select review_id, $1, 'Mine' from public.review_replies`,
    [owner.id],
  );

  const all: Record<string, Page["rows"]> = {};
  for (const area of EXPORT_AREAS) {
    all[area] = await readArea(owner, area, 500);
    expect(await readArea(owner, area, 1)).toEqual(all[area]);
    expect(await readArea(stranger, area, 500)).toHaveLength(area === "profile" ? 1 : 0);
  }
  expect(EXPORT_AREAS.filter((area) => all[area]?.length === 0)).toEqual([]);
  expect(all.books?.length).toBeGreaterThan(5);
  expect(JSON.stringify(all)).toContain(secretOf("own"));
  // Neither a friend's code nor an address.
  expect(JSON.stringify(all)).not.toMatch(/userId|0123456789ab|@example\.com/);
  await expect(readPage(owner, { p_area: "messages" })).rejects.toThrow("no such part");
});

test("a book comes with the edition that its reader has, else one that others know", async () => {
  const reader = await addReader();
  const addBook = async (title: string, copy: object | null) => {
    const work = await addWork({ title });
    const addEdition = (values: object): Promise<Row> =>
      insert("editions", {
        work_id: work.id,
        source: "open_library",
        status: "verified",
        ...values,
      });
    await addEdition({ format: "hardcover", created_at: "2020-01-01" });
    await addEdition({ format: "paperback", isbn_13: "9780141439587" });
    const own = await addEdition({ format: "ebook", isbn_10: "0141439580", status: "pending" });
    await insert("wishlist_items", { user_id: reader.id, work_id: work.id });
    if (!copy) return;
    const edition = "edition_id" in copy ? { edition_id: own.id } : {};
    await insert("owned_copies", { user_id: reader.id, work_id: work.id, ...copy, ...edition });
  };
  await addBook("Owned", { edition_id: true });
  await addBook("Saved", null);
  await addBook("Hardcover", { format: "hardcover" });
  await addBook("Heard", { format: "audiobook" });

  const books = await readArea(reader, "books", 500);
  expect(Object.fromEntries(books.map(({ title, edition }) => [title, edition]))).toEqual({
    Owned: { format: "ebook", isbn10: "0141439580" },
    Saved: { format: "paperback", isbn13: "9780141439587" },
    Hardcover: { format: "hardcover" },
    Heard: { format: "audiobook", isbn13: "9780141439587" },
  });
});

test("notes come as they were written, with all their texts and times in UTC", async () => {
  const reader = await addReader();
  const work = await addWork();
  const note = { user_id: reader.id, work_id: work.id };
  const days = ["2024-05-03", "2024-05-01", "2024-05-02"];
  for (const day of days) {
    const texts = { kind: "quote", quote_text: day, body: "How true." };
    await insert("book_notes", { ...note, ...texts, created_at: `${day}T01:00:00+02:00` });
  }

  const notes = await readArea(reader, "notes", 2);
  expect(notes.map(({ quoteText }) => quoteText)).toEqual([...days].sort());
  expect(notes[0]).toMatchObject({
    workId: work.id,
    body: "How true.",
    createdAt: "2024-04-30T23:00:00+00:00",
  });
});
