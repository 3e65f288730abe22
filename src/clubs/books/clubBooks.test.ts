/*
 * Checks the pure rules for a club's book lists: the order of what comes next, the order of what
 * was read, and when a book may be added. Books have one-letter ids, so that a whole order can be
 * compared as a short string.
 */
import type { ClubBook } from "../clubs";
import { getClubBookConflict, getReadTogether, getUpNext } from "./clubBooks";

const book = (id: string, values: Partial<ClubBook> = {}): ClubBook => ({
  id,
  work_id: `work of ${id}`,
  status: "upcoming",
  created_at: "2026-01-01T00:00:00Z",
  ends_on: null,
  queue_position: null,
  works: null,
  ...values,
});
const idsOf = (books: ClubBook[]) => books.map(({ id }) => id).join("");

test("Up next stands in its saved order, or in the one being saved while that fits", () => {
  const books = [
    book("f", { status: "finished" }),
    book("d", { created_at: "2026-01-03T00:00:00Z" }),
    book("c", { created_at: "2026-01-02T00:00:00Z" }),
    book("b", { queue_position: 2 }),
    book("a", { queue_position: 1 }),
  ];
  // `a` and `b` have saved places; `c` and `d` have none and follow by creation date.
  expect(idsOf(getUpNext(books))).toBe("abcd");
  expect(idsOf(getUpNext(books, ["d", "a", "c", "b"]))).toBe("dacb");
  // In turn: `b` is missing, `e` is unknown, the finished `f` stands in for `b`, and `c` is named
  // twice. Each falls back to the saved order.
  for (const order of ["dac", "dacbe", "dacf", "dacc"]) {
    expect(idsOf(getUpNext(books, order.split("")))).toBe("abcd");
  }
});

test("a book that the club reads or will read isn't added again", () => {
  const books = [
    book("a", { status: "current" }),
    book("b"),
    book("c", { status: "finished", ends_on: "2026-02-01" }),
    book("d", { status: "finished", created_at: "2026-02-02T00:00:00Z" }),
  ];
  const listConflicts = (id: string) =>
    (["current", "upcoming"] as const).map((to) => getClubBookConflict(books, `work of ${id}`, to));
  expect(listConflicts("a")).toEqual(["current", "current"]);
  // An upcoming book may still become the current one.
  expect(listConflicts("b")).toEqual([null, "upcoming"]);
  expect(listConflicts("c")).toEqual([null, null]);
  // `d` has no end date, so its creation on February 2 counts, which is later than the end of `c`
  // on February 1.
  expect(idsOf(getReadTogether(books))).toBe("dc");
});
