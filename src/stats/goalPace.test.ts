import i18n from "@/backend/i18n";

import {
  getCumulativeFinishes,
  getEvenPaceBooks,
  getGoalPace,
  getGoalRemaining,
  getPickerYears,
  getWeekStart,
  getYearShare,
  monthBarShares,
  parseGoalInput,
} from "./goalPace";
import { goalStatusText } from "./goalStatusText";
import { parseReadingStats } from "./parsing";

const day = (text: string) => new Date(`${text}T22:30:00`);
const JUNE_30 = day("2025-06-30");

test.each([
  { goal: 24, finished: 10, today: "2025-06-30", pace: { kind: "behind", books: 2 } },
  { goal: 12, finished: 6, today: "2025-06-30", pace: { kind: "onPace" } },
  { goal: 12, finished: 7, today: "2025-06-30", pace: { kind: "ahead", books: 1 } },
  { goal: 365, finished: 0, today: "2025-01-01", pace: { kind: "behind", books: 1 } },
  { goal: 12, finished: 9, today: "2026-01-01", pace: { kind: "ended", books: 3 } },
  { goal: 12, finished: 12, today: "2024-12-31", pace: { kind: "done" } },
  { goal: 12, finished: 3, today: "2024-12-31", pace: null },
  { goal: 0, finished: 3, today: "2025-06-30", pace: null },
])("$finished of $goal books in 2025 on $today", ({ goal, finished, today, pace }) => {
  expect(getGoalPace(goal, finished, 2025, day(today))).toEqual(pace);
});

test.each([
  { left: 14, today: "2025-06-30", rate: { per: "month", books: 2 } },
  { left: 5, today: "2025-10-01", rate: { per: "month", books: 2 } },
  { left: 3, today: "2025-12-20", rate: { per: "week", books: 2 } },
  { left: 1, today: "2025-12-20", rate: null },
  { left: 40, today: "2025-12-31", rate: null },
])("$left books left on $today", ({ left, today, rate }) => {
  expect(getGoalRemaining(left + 5, 5, 2025, day(today))).toEqual({ books: left, rate });
  expect(getGoalRemaining(left + 5, 5, 2024, day(today))).toBeNull();
});

test("a year has passed by the end of its last day", () => {
  expect(getYearShare(2025, day("2025-01-01"))).toBeCloseTo(1 / 365, 10);
  expect(getYearShare(2024, day("2024-01-01"))).toBeCloseTo(1 / 366, 10);
  expect(getYearShare(2025, day("2025-12-31"))).toBe(1);
  expect(getYearShare(2025, day("2024-12-30"))).toBe(0);
  expect(getEvenPaceBooks(24, 2025, JUNE_30)).toBe(12);
});

test("the curve of a year ends today, or with the year", () => {
  const { months } = parseReadingStats({
    year: 2025,
    months: [
      { month: 1, books: 2, pages: 300 },
      { month: 3, books: 1, pages: 600 },
    ],
  }) ?? { months: [] };

  const curve = getCumulativeFinishes(months, 2025, day("2025-03-10"));
  expect(curve.map(({ books }) => books)).toEqual([0, 2, 2, 3]);
  expect(curve.at(-1)?.share).toBeCloseTo(69 / 365, 3);
  expect(getCumulativeFinishes(months, 2025, day("2026-03-10")).at(-1)?.share).toBe(1);
  expect(getCumulativeFinishes(months, 2025, day("2026-03-10"))).toHaveLength(13);
  expect(getCumulativeFinishes(months, 2025, day("2024-03-10"))).toEqual([]);

  expect(monthBarShares(months, "pages").slice(0, 3)).toEqual([0.5, 0, 1]);
  expect(monthBarShares(months.slice(3))).toEqual(Array(9).fill(0));
});

test("weeks start on Monday, also across a change of clocks", () => {
  const sunday = new Date(2025, 2, 30, 12);
  expect(getWeekStart(sunday, 0)).toEqual(new Date(2025, 2, 24));
  expect(getWeekStart(new Date(2025, 2, 31), 7)).toEqual(new Date(2025, 1, 10));
});

test("a goal is typed as a whole number from 1 to 1000", () => {
  expect([" 12 ", "007", "1000"].map(parseGoalInput)).toEqual([12, 7, 1000]);
  const refused = ["", "0", "1001", "12.5", "-3", "1,000", "1e2", "٣"];
  expect(refused.filter((text) => parseGoalInput(text) !== null)).toEqual([]);
});

test("the present year can always be chosen, and in December the reader's coming one", () => {
  const mine = { years: [2025, 2024], isMe: true };
  expect(getPickerYears(mine, day("2025-12-15"))).toEqual([2026, 2025, 2024]);
  expect(getPickerYears(mine, day("2025-11-30"))).toEqual([2025, 2024]);
  expect(getPickerYears({ ...mine, isMe: false }, day("2025-12-15"))).toEqual([2025, 2024]);
  expect(getPickerYears({ years: [2026], isMe: true }, day("2025-12-15"))).toEqual([2026, 2025]);
  expect(getPickerYears({ ...mine, isMe: false }, day("2026-01-03"))).toEqual([2026, 2025, 2024]);
});

test.each([
  [24, 10, "2025-06-30", "14 books to go · about 2 a month"],
  [24, 24, "2025-12-20", "Goal reached"],
  [24, 23, "2025-12-31", "1 book to go"],
  [24, 20, "2026-02-01", "Finished 4 books short"],
  [24, 20, "2025-06-30", "8 books ahead of pace"],
])("a goal of %i with %i finished on %s: %s", (goal, finished, today, text) => {
  expect(goalStatusText(i18n.t, goal, finished, 2025, day(today))).toBe(text);
});
