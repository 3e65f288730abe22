import i18n from "@/backend/i18n";

import { describePollResult } from "./pollResult";
import {
  canSeePollCounts,
  canStartPoll,
  getPollClosingTime,
  getPollShare,
  getPollWinners,
  POLL_CLOSING_CHOICES,
} from "./pollRules";
import { parseClubPolls } from "./polls";

const option = { id: "a", workId: "w", title: "Emma", authors: ["Jane Austen", 3], votes: 2.5 };
const poll = {
  id: "p",
  clubId: "c",
  closesAt: "2026-03-05T18:30:00Z",
  isOpen: 1,
  options: [option],
};

const ballot = (...votes: (number | null)[]) => ({
  options: votes.map((count, place) => ({
    id: `${place}`,
    workId: `${place}`,
    title: "Emma",
    authors: [],
    coverUrl: null,
    votes: count,
  })),
});

test("polls are read from any reply, and no count is not a count of none", () => {
  expect([null, [], "polls"].map(parseClubPolls)).toEqual([null, null, null]);
  expect(parseClubPolls({ open: { ...poll, clubId: "" }, recent: poll })).toEqual({
    open: null,
    recent: {
      ...poll,
      closedAt: null,
      isOpen: false,
      voterCount: 0,
      memberCount: 0,
      myOptionId: null,
      addedClubBookId: null,
      options: [{ ...option, authors: ["Jane Austen"], coverUrl: null, votes: 3 }],
    },
  });

  const votes = [-1, Infinity, "3", undefined].map((count) => ({ ...option, votes: count }));
  const options = [{ ...option, title: "" }, ...votes];
  const open = parseClubPolls({ open: { ...poll, options } })?.open;
  expect(open?.options.map((read) => read.votes)).toEqual([0, 0, null, null]);
});

test.each<[(number | null)[], string[]]>([
  [
    [3, 3, 1],
    ["0", "1"],
  ],
  [[4, 2, 1], ["0"]],
  [
    [0, 0],
    ["0", "1"],
  ],
  [[3, null], []],
  [[], []],
])("of the counts %j the options %j win", (votes, winners) => {
  expect(getPollWinners(ballot(...votes)).map(({ id }) => id)).toEqual(winners);
  expect(canSeePollCounts(ballot(...votes))).toBe(!votes.includes(null));
});

test("a share is one of those who voted", () => {
  expect(getPollShare({ votes: 2 }, { voterCount: 4 })).toBe(0.5);
  expect(getPollShare({ votes: null }, { voterCount: 4 })).toBe(0);
  expect(getPollShare({ votes: 0 }, { voterCount: 0 })).toBe(0);
  expect([1, 2, 5, 6].map(canStartPoll)).toEqual([false, true, true, false]);
});

test("a poll closes at the time of day at which it was started", () => {
  // In most zones the clocks change between some of these days.
  for (const now of [new Date(2026, 2, 27, 18, 30), new Date(2026, 9, 24, 18, 30)]) {
    for (const { key, days } of POLL_CLOSING_CHOICES) {
      const end = new Date(now.getFullYear(), now.getMonth(), now.getDate() + days, 18, 30);
      expect(getPollClosingTime(key, now)).toEqual(end);
    }
  }
});

test.each([
  ["Emma won.", "Emma won.", [4, 2, 1], null],
  [
    "It's a tie. Choose which book goes to Up next.",
    "It's a tie. An owner or moderator will choose.",
    [3, 3, 1],
    null,
  ],
  ["Nobody voted. You can still choose a book for Up next.", "Nobody voted.", [0, 0], null],
  ["Emma is in Up next.", "Emma is in Up next.", [1, 1], "upcoming"],
  ["Emma won.", "Emma won.", [1, 1], "current"],
  ["The winner is in Up next.", "The winner is in Up next.", [1, 1], "gone"],
])("a closed poll tells staff: %s", (forStaff, forMembers, votes, addedClubBookId) => {
  const voterCount = votes.reduce((sum, count) => sum + count, 0);
  const closed = { ...ballot(...votes), voterCount, addedClubBookId };
  const books = (["upcoming", "current"] as const).map((status) => ({
    id: status,
    work_id: "1",
    status,
  }));
  const tell = (isStaff: boolean) => describePollResult(closed, isStaff, books, i18n.t);
  expect([tell(true), tell(false)]).toEqual([forStaff, forMembers]);
});
