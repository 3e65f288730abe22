import { getReadingCompanions, pickRaftChip } from "./bookReads";
import {
  defaultClubName,
  getMemberPlace,
  groupByPlace,
  type LaneReader,
  pickLanes,
  sortByPlace,
} from "./members";
import { isBigPlaceJump, parsePlaceInput, placeInputFor } from "./places";
import { parseClubRead, parseSharedRead, type SharedReadSummary } from "./records";

test("a place is typed as a percent or a page, and shown in either", () => {
  const percents = [
    "12,5 %",
    "  7%",
    "100",
    "0",
    "100.5",
    "1000",
    "12.",
    ".5",
    "-1",
    "1.234",
    "7%x",
  ];
  expect(percents.map((text) => parsePlaceInput(text, "percent", 300)?.percent)).toEqual([
    12.5,
    7,
    100,
    0,
    ...Array<undefined>(7),
  ]);
  expect(["0012", "0", "301", "3e1"].map((text) => parsePlaceInput(text, "page", 300))).toEqual([
    { page: 12, percent: 4 },
    null,
    null,
    null,
  ]);
  expect(parsePlaceInput("1", "page", 3)).toEqual({ page: 1, percent: 33.33 });

  expect([
    placeInputFor(0.2, "page", 200),
    placeInputFor(42.5, "page", 300),
    placeInputFor(33.333, "percent", 300),
    placeInputFor(12.5, "page", null),
    placeInputFor(0, "percent", null),
  ]).toEqual(["1", "128", "33.33", "12.5", ""]);
  expect([isBigPlaceJump(10, 35), isBigPlaceJump(10, 34.99), isBigPlaceJump(60, 20)]).toEqual([
    true,
    false,
    false,
  ]);
});

const lane = (name: string, place: number | null, isMe = false): LaneReader => ({
  userId: name,
  username: name,
  name,
  avatarUrl: null,
  place,
  isMe,
});

test("lanes go by place, and the reader's own is always among them", () => {
  const sorted = sortByPlace([lane("a", 30), lane("b", null), lane("me", 30, true), lane("c", 80)]);
  const names = (readers: LaneReader[]) => readers.map(({ name }) => name).join(" ");
  expect(names(sorted)).toBe("c me a b");
  expect(pickLanes(sorted, 4).moreCount).toBe(0);
  expect(names(pickLanes(sorted, 2).shown)).toBe("c me");
  const cut = pickLanes(sorted, 1);
  expect([names(cut.shown), cut.moreCount]).toEqual(["me", 3]);

  const places = [
    { position: 40, percent: 55 },
    { position: 40, percent: null },
    { position: 0, percent: 12 },
    { position: 0, percent: null },
  ];
  expect(places.map(getMemberPlace)).toEqual([55, 40, 12, null]);
});

test("readers gather around the first of their group, not in a chain", () => {
  const readers = [40, 15, 10, 12].map((percent) => ({
    userId: String(percent),
    name: "",
    avatarUrl: null,
    percent,
  }));
  const groups = groupByPlace(readers, 5);
  expect(groups.map(({ from, to, readers: { length } }) => [from, to, length])).toEqual([
    [10, 12, 2],
    [15, 15, 1],
    [40, 40, 1],
  ]);
});

const read = (values: Partial<SharedReadSummary>): SharedReadSummary => ({
  id: "read",
  workId: "work",
  title: null,
  bookTitle: "Emma",
  coverUrl: null,
  isInvitation: false,
  invitedBy: null,
  memberCount: 1,
  endedAt: null,
  conversationId: null,
  club: null,
  hasJoined: true,
  readerNames: [],
  unreadCount: 0,
  ...values,
});

test("a book's page and row say with whom it is read", () => {
  const ended = read({ endedAt: "2026-01-01", unreadCount: 9 });
  const invitation = read({ id: "asked", hasJoined: false, isInvitation: true });
  const joined = [read({ unreadCount: 3 }), read({ unreadCount: 4 }), ended];
  expect(pickRaftChip([...joined, invitation])).toEqual({
    kind: "invitation",
    count: 1,
    unreadCount: 0,
    sharedReadId: "asked",
  });
  expect(pickRaftChip(joined)).toMatchObject({ count: 2, unreadCount: 7, sharedReadId: null });
  expect(pickRaftChip([ended, { ...invitation, endedAt: "2026-01-01" }])).toBeNull();

  const club = read({ club: { id: "club", name: "Night Shift" }, memberCount: 5 });
  const rafts = [
    read({ readerNames: ["Ben", "Cleo"], memberCount: 4 }),
    read({ readerNames: ["Cleo", "Dan"], memberCount: 3 }),
  ];
  const companions = (...reads: SharedReadSummary[]) => getReadingCompanions(reads, "work");
  expect(companions(club, ...rafts)).toEqual({
    names: ["Ben", "Cleo"],
    moreCount: 1,
    clubName: null,
  });
  expect(companions(club)).toEqual({ names: [], moreCount: 0, clubName: "Night Shift" });
  expect(companions({ ...club, memberCount: 1 }, ended, { ...club, workId: "other" })).toBeNull();
});

test("replies without what a read needs are no reads", () => {
  const member = { userId: "u", username: "ben", role: "member", percent: "37.5", position: 101 };
  const reply = {
    id: "read",
    workId: "work",
    bookTitle: "Emma",
    createdAt: "2026-01-01",
    myRole: "owner",
    authors: ["Jane Austen", 1],
    members: [member, { ...member, role: "admin" }, { ...member, username: "" }, null],
  };
  const club = { id: "club", name: "Night Shift" };
  expect([reply, [reply], { ...reply, club, createdAt: "" }].map(parseSharedRead)).toEqual([
    null,
    null,
    null,
  ]);
  expect(parseSharedRead({ ...reply, club })).toMatchObject({
    myRole: null,
    authors: ["Jane Austen"],
    members: [{ username: "ben", percent: 37.5, position: null, joinedAt: null }],
    sections: [],
  });
  expect(
    parseClubRead({ id: "r", clubBookId: "b", workId: "w", readerCount: 0, readers: [member] }),
  ).toMatchObject({ readerCount: 1, memberCount: 0, hasJoined: false });
});

test("a club's first name is cut between characters", () => {
  const title = `${"x".repeat(59)}🛶 and more`;
  expect(defaultClubName({ title, bookTitle: "Emma" })).toBe("x".repeat(59));
  expect(defaultClubName({ title: null, bookTitle: " Emma " })).toBe("Emma");
});
