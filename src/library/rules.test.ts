import {
  getListNameProblem,
  type ListSort,
  listNamesFor,
  planAdd,
  sortListOnce,
} from "./bookListRules";
import type { BookList, ListBook } from "./bookLists";
import type { LibraryBook } from "./books";
import { parseBooksView } from "./booksView";
import { buildLibraryRows, mergeLibraryPages } from "./libraryRows";
import {
  DEFAULT_LIBRARY_FILTERS,
  getActiveFilter,
  getMonthDate,
  getPlaceGroup,
  isCustomized,
} from "./places";
import {
  formatProgressPercent,
  getProgressPercent,
  getProgressTotal,
  minutesToClock,
  parseProgressInput,
  type ProgressUnit,
} from "./progressRules";

const book = (workId: string, more: Partial<LibraryBook> = {}): LibraryBook => ({
  workId,
  title: workId,
  authors: [],
  coverUrl: null,
  status: "not_started",
  ...more,
});

describe("typed progress", () => {
  test.each<[ProgressUnit, string, string, object | string]>([
    ["percent", "12,5", "", { percent: 12.5, isAtEnd: false }],
    ["percent", "100", "", { percent: 100, isAtEnd: true }],
    ["percent", "100.5", "", "invalidPercent"],
    ["percent", "12.345", "", "invalidPercent"],
    ["page", "0", "", { page: 0, totalPages: null, isAtEnd: false }],
    ["page", " 250 ", "250", { page: 250, totalPages: 250, isAtEnd: true }],
    ["page", "20001", "0", "invalidPage"],
    ["page", "1", "0", "invalidTotal"],
    ["page", "300", "250", "pastEnd"],
    ["time", "1:5", "", { minutes: 65, totalMinutes: null, isAtEnd: false }],
    ["time", "100:00", "6000", { minutes: 6000, isAtEnd: true }],
    ["time", "1:60", "", "invalidTime"],
    ["time", "100:01", "", "invalidTime"],
    ["time", "0", "0:00", "invalidLength"],
  ])("%s %j of %j", (unit, value, total, expected) => {
    expect(parseProgressInput(unit, value, total)).toMatchObject(
      typeof expected === "string" ? { ok: false, error: expected } : { ok: true, ...expected },
    );
  });

  test.each([
    [{ page: 29, percent: null, totalPages: 100 }, 29],
    [{ page: null, percent: 120, totalPages: null }, 100],
    [{ page: 10, percent: null, totalPages: 0, minutes: 29, totalMinutes: 100 }, 29],
    [{ page: 50, percent: null, totalPages: null }, null],
  ])("%j is %s percent", (progress, percent) => {
    expect(getProgressPercent(progress)).toBe(percent);
  });

  test("only the last page is all of the book", () => {
    expect(formatProgressPercent(99.9, "en")).toBe("99%");
    expect(formatProgressPercent(29, "en")).toBe("29%");
    expect([5, 6000, -3].map(minutesToClock)).toEqual(["0:05", "100:00", "0:00"]);
  });

  test.each([
    [{ totalPages: 320, isTotalEstimated: false }, 300, 320, false],
    [{ totalPages: 280, isTotalEstimated: true }, 300, 300, false],
    [{ totalPages: 280, isTotalEstimated: true }, null, 280, true],
    [null, null, null, true],
  ])("with %j and %s pages known", (progress, known, totalPages, isEstimated) => {
    expect(getProgressTotal(progress, known)).toEqual({ totalPages, isEstimated });
  });
});

describe("the Books tab", () => {
  test("a status filter counts only where it is offered", () => {
    const filters = { ...DEFAULT_LIBRARY_FILTERS, status: "finished" as const };
    expect(getActiveFilter("reading", filters)).toBeNull();
    expect(isCustomized("reading", filters)).toBe(false);
    expect(getActiveFilter("all", filters)).toEqual({ kind: "status", status: "finished" });
    expect(isCustomized("reading", { status: null, sort: "title" })).toBe(true);
  });

  test.each([
    [{ status: "finished", copyCount: 1 }, "finished"],
    [{ status: "did_not_finish" }, "stopped"],
    [{ copyCount: 2, isSaved: true }, "collection"],
    [{ copyCount: 0, isSaved: true }, "wishlist"],
    [{}, "finished"],
  ] as const)("%j belongs to %s", (more, group) => {
    expect(getPlaceGroup(book("a", more))).toBe(group);
  });

  const toText = (rows: ReturnType<typeof buildLibraryRows>) =>
    rows.map((row) =>
      row.kind === "books" ? row.books.map((shown) => shown.workId).join("") : row.key,
    );

  test("finished books stand under their months, years and no date", () => {
    const monthOf = getMonthDate("finished", DEFAULT_LIBRARY_FILTERS);
    const books = [
      book("a", { lastFinishedOn: "2024-05-09", lastFinishedPrecision: "day" }),
      book("b", { lastFinishedOn: null }),
      book("c", { lastFinishedOn: "2024-05-01", lastFinishedPrecision: "month" }),
      book("d", { lastFinishedOn: "2024-01-01", lastFinishedPrecision: "year" }),
      book("e", { lastFinishedOn: "2024-05-02", lastFinishedPrecision: "day" }),
    ];
    const rows = buildLibraryRows(books, 2, monthOf);
    expect(toText(rows)).toEqual(["2024-05", "ac", "e", "undated", "b", "2024", "d"]);
    expect(new Set(rows.map((row) => row.key)).size).toBe(rows.length);
    expect(getMonthDate("finished", { status: null, sort: "title" })).toBeNull();
  });

  test("books are cut into rows, under their groups when asked", () => {
    const books = "abcdefg".split("").map((id) => book(id, { isSaved: id < "c" }));
    expect(toText(buildLibraryRows(books, 3.7, null))).toEqual(["abc", "def", "g"]);
    expect(toText(buildLibraryRows(books.slice(0, 3), 0.5, null, getPlaceGroup))).toEqual([
      "group:wishlist",
      "a",
      "b",
      "group:finished",
      "c",
    ]);
  });

  test("a book that moved to a later page stays where it was met first", () => {
    const pages = [
      [book("a"), book("b")],
      [book("b", { title: "moved" }), book("c")],
    ];
    expect(mergeLibraryPages(pages).map((shown) => shown.title)).toEqual(["a", "b", "c"]);
  });

  test.each([["list"], ["List"], ["{}"], [null]])("the stored view %j", (stored) => {
    expect(parseBooksView(stored)).toBe(stored === "list" ? "list" : "covers");
  });
});

describe("book lists", () => {
  test.each([
    ["   ", "empty"],
    ["x".repeat(61), "tooLong"],
    [` ${"x".repeat(60)} `, null],
    ["WINTER", "taken"],
  ])("the name %j", (name, problem) => {
    expect(getListNameProblem(name, ["Winter"])).toBe(problem);
  });

  test("an addition counts each book once and only what fits", () => {
    const ids = (count: number) => Array.from({ length: count }, (_, index) => `work ${index}`);
    const added = ["work 0", "a", "a", "b", "c", "d"];
    expect(planAdd(ids(98), added)).toEqual({ adds: 2, already: 1, wontFit: 2 });
    expect(planAdd(ids(120), ["a"])).toEqual({ adds: 0, already: 0, wontFit: 1 });
  });

  test.each<[ListSort, string]>([
    ["title", "bcda"],
    ["author", "bdac"],
    ["added", "dbac"],
    ["stars", "dbac"],
  ])("sorted once by %s", (sort, order) => {
    const listed = (id: string, title: string, author: string, addedAt: string, stars?: number) =>
      ({
        ...book(id, { title, authors: author ? [author] : [] }),
        listPosition: 0,
        addedAt,
        stars: stars ?? null,
      }) satisfies ListBook;
    const books = [
      listed("a", "Volume 10", "", "2024-01-02"),
      listed("b", "Émile", "Ada", "2024-01-03", 3),
      listed("c", "Volume 1", "", "2024-01-01"),
      listed("d", "volume 2", "ada", "2024-01-04", 5),
    ];
    expect(
      sortListOnce(books, sort, "en")
        .map((sorted) => sorted.workId)
        .join(""),
    ).toBe(order);
  });

  test("a book knows its lists", () => {
    const lists = [
      { name: "Winter", workIds: ["a"] },
      { name: "Summer", workIds: ["b"] },
    ] as BookList[];
    expect(listNamesFor("a", lists)).toEqual(["Winter"]);
  });
});
