import {
  parseLifetimeStats,
  parseReadingStats,
  parseReadingTogether,
  parseYearBooks,
} from "./parsing";
import type { YearBook } from "./records";
import {
  getAuthorBooks,
  getAveragePages,
  getDaysToFinish,
  getGenreBooks,
  getMonthBooks,
  getRatingSummary,
  getSharedBooks,
  getSlowestRead,
  getSummaryFirstTile,
} from "./yearBooks";

test("only a reply with a year is a year's stats", () => {
  const readable = [null, [], {}, { year: "2025" }, { year: 2024.5 }].map(parseReadingStats);
  expect(readable.map((stats) => stats?.year)).toEqual([
    undefined,
    undefined,
    undefined,
    undefined,
    2025,
  ]);
});

test("one bad figure costs no other", () => {
  const stats = parseReadingStats({
    year: 2025,
    booksFinished: 4.5,
    rereads: -3,
    pagesRead: "900",
    newAuthors: NaN,
    medianDaysToFinish: -2.5,
    months: [
      { month: 3, books: 2 },
      { month: 2.6, books: 5, pages: 70 },
      { month: 13, books: 9 },
      { month: 0, books: 9 },
      null,
    ],
    longest: { workId: "w", title: "Emma", pages: 474.4 },
    oldest: { workId: "w", title: "", year: 1815 },
    years: [2024, 2024, 2023.5, "2022", 2023],
    recentWeeks: [true, 1, false, true],
    goalDisplay: "Hidden",
  });
  expect(stats).toMatchObject({
    booksFinished: 5,
    rereads: 0,
    pagesRead: 0,
    newAuthors: 0,
    medianDaysToFinish: -2,
    longest: { workId: "w", title: "Emma", pages: 474 },
    oldest: null,
    shortest: null,
    years: [2025, 2024, 2023],
    recentWeeks: [false, false, false, false, true, false, false, true],
    goalDisplay: "everything",
  });
  expect(stats?.months.map(({ books }) => books)).toEqual([0, 0, 5, 0, 0, 0, 0, 0, 0, 0, 0, 0]);
});

test.each([
  { goalDisplay: "everything", isMe: true, shows: [true, true, true] },
  { goalDisplay: "everything", isMe: false, shows: [true, false, true] },
  { goalDisplay: "count_only", isMe: true, shows: [true, false, false] },
  { goalDisplay: "hidden", isMe: true, shows: [false, false, false] },
])("$goalDisplay, own: $isMe", ({ shows, ...reply }) => {
  const flags = (more: object) => {
    const stats = parseReadingStats({ year: 2025, ...reply, ...more });
    return [stats?.showsGoal, stats?.showsPace, stats?.showsStreak];
  };
  expect(flags({ goal: 12, weeklyStreak: -2 })).toEqual(shows);
  expect(flags({})).toEqual([false, false, false]);
});

test("an author that the catalog holds twice is counted once", () => {
  const stats = parseLifetimeStats({
    topAuthors: [
      { name: "Émile Zola", books: 2 },
      { name: " émile zola ", books: 1 },
      { name: "", books: 9 },
      { name: "franz kafka", books: 3 },
      { name: "George Sand", books: 3 },
    ],
  });
  expect(stats?.topAuthors).toEqual([
    { name: "Émile Zola", books: 3 },
    { name: "franz kafka", books: 3 },
    { name: "George Sand", books: 3 },
  ]);
});

test("lists of people and works are told apart from none", () => {
  expect(parseReadingTogether("none")).toBeNull();
  expect(parseReadingTogether({ clubReads: 1 })).toMatchObject({ readers: null, workIds: null });
  expect(
    parseReadingTogether({ readers: [{ id: "b", username: "ben" }, { id: "c" }], workIds: ["w"] }),
  ).toMatchObject({
    readers: [{ id: "b", username: "ben", displayName: null, avatarPath: null }],
    workIds: ["w"],
  });
});

test("a year's book is kept when it has a name and an end", () => {
  const row = { reading_id: "r", work_id: "w", title: "Emma", finished_on: "2025-03-01" };
  const books = parseYearBooks([
    { ...row, stopped_on: "2025-02-01", finished_on_precision: "week", stars: "4.5" },
    { ...row, finished_on: null, stopped_on: "2025-02-01", stars: 0.25 },
    { ...row, finished_on: "2025-3-01" },
    { ...row, title: "" },
    "Emma",
  ]);
  expect(books).toMatchObject([
    { finished_on: "2025-03-01", stopped_on: null, finished_on_precision: "day", stars: 4.5 },
    { finished_on: null, stopped_on: "2025-02-01", stars: null },
  ]);
  expect(parseYearBooks({ rows: [row] })).toEqual([]);
});

/** One finished book for each entry, with the title also as its work. */
const finished = (...books: Partial<YearBook>[]) =>
  parseYearBooks(
    books.map((book, index) => ({
      reading_id: String(index),
      work_id: book.title,
      finished_on: "2025-03-31",
      ...book,
    })),
  );
const titles = (books: readonly YearBook[]) => books.map(({ title }) => title);

test("lists behind the figures", () => {
  const read = finished(
    { title: "Emma", authors: ["Jane Austen"], genres: ["romance"] },
    { title: "Emma", authors: ["Jane Austen"], genres: ["romance"] },
    { title: "Persuasion", authors: ["A Friend", "jane austen "], finished_on: "2025-04-01" },
    { title: "Dune", finished_on_precision: "year" },
    { title: "Ulysses", finished_on: null, stopped_on: "2025-03-03", genres: ["romance"] },
  );
  expect(titles(getMonthBooks(read, 3))).toEqual(["Emma", "Emma"]);
  expect(titles(getGenreBooks(read, "romance"))).toEqual(["Emma"]);
  expect(titles(getAuthorBooks(read, "Jane Austen"))).toEqual(["Emma", "Persuasion"]);
  expect(titles(getSharedBooks(finished({ title: "Emma" }, { title: "Ulysses" }), read))).toEqual([
    "Emma",
  ]);
});

test("the slowest read is the one with most days, first by title", () => {
  const march = { started_on: "2025-03-01" };
  const read = finished(
    { title: "Gamma", started_on: "2024-01-01", started_on_precision: "month" },
    { title: "Beta", ...march },
    { title: "Alpha", ...march },
    { title: "One sitting", started_on: "2025-03-31" },
  );
  expect(read.map(getDaysToFinish)).toEqual([null, 30, 30, 0]);
  expect(getSlowestRead(read)).toMatchObject({ book: { title: "Alpha" }, days: 30 });
  expect(getSlowestRead(finished({ title: "One sitting" }))).toBeNull();
});

test("each work is rated once, and half stars count with the full ones below", () => {
  const read = finished(
    { title: "A", stars: 4.5 },
    { title: "B", stars: 3 },
    { title: "C", stars: 0.5 },
    { title: "D" },
    { title: "D", stars: 5 },
  );
  expect(getRatingSummary(read)).toEqual({
    average: 2.7,
    reviews: 3,
    byStar: [5, 4, 3, 2, 1].map((stars) => ({ stars, books: stars === 4 || stars === 3 ? 1 : 0 })),
  });
  expect(getRatingSummary([]).average).toBeNull();
});

test("pages count when at least half of the books have them", () => {
  const totals = { booksFinished: 10, booksWithoutPages: 4, pagesRead: 1800 };
  expect(getAveragePages(totals)).toBe(300);
  expect(getAveragePages({ ...totals, booksWithoutPages: 6 })).toBeNull();
  expect(getAveragePages({ booksFinished: 0, booksWithoutPages: 0, pagesRead: 0 })).toBeNull();
  expect(getSummaryFirstTile(totals, null)).toBe("pages");
  expect(getSummaryFirstTile({ ...totals, pagesRead: 0 }, null)).toBe("unknown");
  expect(getSummaryFirstTile({ ...totals, pagesRead: 0 }, "Emma")).toBe("readingNow");
});
