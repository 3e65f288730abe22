import {
  addIsbns,
  type BatchItem,
  type BatchState,
  createItem,
  EMPTY_BATCH,
  getEffectiveAction,
  getNextLookup,
  parseBatch,
  parseIsbnList,
  rejectMatch,
  summarizeBatch,
} from "./batch";

jest.mock("@/backend/requestKey", () => ({ makeRequestKey: () => "new copy" }));

const EMMA = "9780141439587";
const DUNE = "9780441172719";
const CIRCE = "9780316556347";

const item = (fields: Partial<BatchItem>) => ({ ...createItem(EMMA), ...fields });
const batchOf = (...items: BatchItem[]): BatchState => ({ destination: "collection", items });
/** Valid ISBNs, as many as asked for. */
const isbns = (count: number) =>
  Array.from({ length: count }, (_, index) => {
    const body = `978${String(index).padStart(9, "0")}`;
    const sum = Array.from(body).reduce((all, d, i) => all + Number(d) * (i % 2 ? 3 : 1), 0);
    return `${body}${(10 - (sum % 10)) % 10}`;
  });

test("pasted text gives each ISBN once and tells what is none", () => {
  expect(parseIsbnList(`${EMMA}, 0-14-143958-0;\n978-0441172719 novel, novel`)).toEqual({
    isbns: [EMMA, DUNE],
    invalid: ["novel", "novel"],
  });
  const spaced = "ISBN-13: 978 0 14 143958 7 0 441 17271 7\n978 0 316 55634 8";
  expect(parseIsbnList(spaced)).toEqual({ isbns: [EMMA, DUNE], invalid: ["9780316556348"] });
  expect(parseIsbnList(" ,;\n")).toEqual({ isbns: [], invalid: [] });
});

test("the newest code comes first, the oldest is looked up first, and 100 are enough", () => {
  const { batch } = addIsbns(EMPTY_BATCH, [EMMA, DUNE, "0316556343"]);
  expect(batch.items.map(({ isbn }) => isbn)).toEqual([CIRCE, DUNE, EMMA]);
  expect(getNextLookup(batch)?.isbn).toBe(EMMA);

  const nearlyFull = addIsbns(EMPTY_BATCH, isbns(99)).batch;
  const full = addIsbns(nearlyFull, [EMMA, DUNE, CIRCE]);
  expect(full).toMatchObject({ added: [EMMA], rejected: [DUNE, CIRCE] });
  const again = addIsbns(full.batch, [EMMA, DUNE]);
  expect(again).toMatchObject({ duplicates: [EMMA], rejected: [DUNE] });
  expect(again.batch).toBe(full.batch);
});

test.each([
  [{}, "add", "add"],
  [{ existing: "saved" }, "add", "skip"],
  [{ existing: "owned" }, "skip", "skip"],
  [{ existing: "owned", override: "add" }, "add", "add"],
  [{ override: "skip" }, "skip", "skip"],
] as const)(
  "of a book with %p, the shelf gets to %s and Saved to %s it",
  (fields, shelf, saved) => {
    expect(getEffectiveAction(item(fields), "collection")).toBe(shelf);
    expect(getEffectiveAction(item(fields), "saved")).toBe(saved);
  },
);

test("every item counts once", () => {
  const statuses = ["inCatalog", "found", "looking", "notFound", "error", "addFailed"] as const;
  const items = [
    ...statuses.map((status) => item({ status })),
    item({ status: "found", override: "skip" }),
  ];
  const counts = { ready: 2, skipped: 1, needsAttention: 3, looking: 1 };
  expect(summarizeBatch(batchOf(...items))).toEqual(counts);
});

test("a match that is turned down is looked for elsewhere once", () => {
  const match = item({ status: "found", title: "Emma", openLibraryEditionId: "OL1M" });
  const first = rejectMatch(batchOf({ ...match, source: "open_library" }), EMMA);
  expect(first.items).toEqual([
    item({ openLibraryEditionId: "OL1M", isOpenLibraryRejected: true }),
  ]);
  const second = rejectMatch(batchOf({ ...match, source: "isbndb" }), EMMA);
  expect(second.items).toMatchObject([{ status: "notFound", title: null }]);
  const inCatalog = batchOf(item({ status: "inCatalog" }));
  expect(rejectMatch(inCatalog, EMMA)).toBe(inCatalog);
});

describe("a stored batch", () => {
  test("comes back as it was", () => {
    const batch = addIsbns({ ...EMPTY_BATCH, destination: "saved" }, [EMMA, DUNE]).batch;
    expect(parseBatch(JSON.stringify(batch))).toEqual(batch);
    const many = JSON.stringify({ items: isbns(150).map((isbn) => ({ isbn })) });
    expect(parseBatch(many).items).toHaveLength(100);
  });

  test.each([null, "", "no JSON", "null", "[]", `{"items":{}}`])("is empty as %p", (stored) => {
    expect(parseBatch(stored)).toEqual(EMPTY_BATCH);
  });

  test.each<[object, Partial<BatchItem>]>([
    [{ status: "lost" }, { status: "looking" }],
    [{ authors: ["Ada", 3, null] }, { authors: ["Ada"] }],
    [{ status: "found" }, { status: "found", source: "open_library" }],
    [{ status: "found", source: null }, { status: "found" }],
    [{ existing: "lent", override: 1, title: 7, isOpenLibraryRejected: "true" }, {}],
  ])("with %p is mended", (stored, mended) => {
    const items = [
      { isbn: "0141439580", ...stored },
      { isbn: "x" },
      null,
      { isbn: EMMA, title: "2" },
    ];
    const text = JSON.stringify({ destination: "Saved", items });
    expect(parseBatch(text)).toEqual(batchOf(item(mended)));
  });
});
