/*
 * Runs club membership, invitations and page loading against the backend as different readers,
 * then checks lenient parsing and the page store on their own. `signInAs` decides whom the calls
 * after it act for, so the order of steps within a test matters.
 */
import { addReader, signInAs } from "../../local/testing/readers";
import { addWork, insert } from "../../supabase/tests/rows";
import {
  getClubHistory,
  getVisibleRequestStatus,
  hasClubHistory,
  parseClubHistory,
  getClubPage,
} from "./clubPage";
import { createClubPageStore } from "./clubPageStore";
import {
  addClubBook,
  changeClubRole,
  createClubWithSettings,
  getMyClubs,
  removeClubMember,
} from "./clubs";
import { buildInviteLink, cleanInviteCode } from "./inviteCodes";
import {
  createClubInvitation,
  createClubInvite,
  getClubInvites,
  getMyClubInvitations,
  joinClubWithCode,
  respondToClubInvitation,
} from "./membership";

process.env.EXPO_PUBLIC_SITE_URL = "https://quillmere.example";

test("a club page holds what its reader may see", async () => {
  const [owner, reader] = [await addReader(), await addReader()];
  await signInAs(owner);
  // The spaces are deliberate: the name is expected back trimmed, and the blank description as
  // null.
  const clubId = await createClubWithSettings({
    name: " Porch Lights ",
    description: " ",
    visibility: "private",
    is_listed: true,
    has_public_preview: true,
  });
  await addClubBook(clubId, (await addWork({ title: "Emma" })).id, "current");
  const next = (await addWork({ title: "Persuasion" })).id;
  await addClubBook(clubId, next, "upcoming");
  // The book is already in Up next from the line before.
  await expect(addClubBook(clubId, next, "upcoming")).rejects.toThrow(/already the current book/);
  await createClubInvite(clubId, []);
  // Read while the owner is signed in, since the page gives the other reader no invites, even as a
  // member.
  const [invite] = await getClubInvites(clubId);

  await signInAs(reader);
  // Not a member yet: the public preview gives the titles, while books and members stay empty.
  expect(await getClubPage(clubId)).toMatchObject({
    role: null,
    club: { name: "Porch Lights", description: null },
    books: [],
    members: [],
    invites: [],
    preview: [{ title: "Emma" }, { title: "Persuasion" }],
  });
  await expect(getClubHistory(clubId)).rejects.toThrow(/isn't available|unavailable/);
  // The code still works in capitals and with spaces around it.
  expect(await joinClubWithCode(` ${invite?.code.toUpperCase()} `)).toBe(clubId);
  // Membership swaps the preview for the real lists, with the upcoming book ahead of the current
  // one.
  expect(await getClubPage(clubId)).toMatchObject({
    role: "member",
    club: { is_listed: true },
    books: [{ works: { title: "Persuasion" } }, { works: { title: "Emma" } }],
    members: [{ role: "owner" }, { role: "member" }],
    invites: [],
    preview: [],
  });
  const announcement = { club_id: clubId, author_id: owner.id, body: "Tea at eight." };
  await insert("club_announcements", announcement);
  // Of the club's two books, only the current one comes with the list of clubs.
  expect(await getMyClubs()).toMatchObject([
    {
      role: "member",
      club_members: [{ count: 2 }],
      club_books: [{ works: { title: "Emma" } }],
      club_announcements: [{}],
      club_announcement_reads: [{}],
    },
  ]);

  // Changes that the row rules skip are failures.
  await expect(changeClubRole(clubId, owner.id, "member")).rejects.toThrow();
  // A plain member can't remove the owner.
  await expect(removeClubMember(clubId, owner.id)).rejects.toThrow("You can't change this member");
  await removeClubMember(clubId, reader.id);
  // Leaving twice isn't an error, so a repeated request does no harm.
  await removeClubMember(clubId, reader.id);
  expect(await getMyClubs()).toEqual([]);
});

test("whoever invites can't tell a reader who has declined from one who has blocked them", async () => {
  const [owner, decliner, blocker] = [await addReader(), await addReader(), await addReader()];
  await signInAs(owner);
  const clubId = await createClubWithSettings({
    name: "The Snug",
    description: "",
    visibility: "private",
    is_listed: false,
    has_public_preview: false,
  });
  await createClubInvitation(clubId, decliner.id);
  // Here the invited reader has blocked the owner, not the other way round.
  await insert("blocks", { blocker_id: blocker.id, blocked_id: owner.id });
  await signInAs(decliner);
  const [invitation] = await getMyClubInvitations();
  await respondToClubInvitation(invitation?.id ?? "", false);
  // Declining is final: the same invitation can't be accepted afterwards.
  await expect(respondToClubInvitation(invitation?.id ?? "", true)).rejects.toThrow(
    "This club invitation is no longer available.",
  );

  await signInAs(owner);
  // Both get the very same message; a difference would reveal the block.
  for (const { id } of [decliner, blocker]) {
    await expect(createClubInvitation(clubId, id)).rejects.toThrow(
      "This reader can't be invited right now. You can share an invite link.",
    );
  }
});

test("a club's history is read leniently", () => {
  const since = "2026-01-02T03:04:05Z";
  // Each count is off in its own way: 2.5 is rounded to 3, -10 becomes 0, the text "4" counts as 0
  // rather than 4, and an attendance of 0 becomes null.
  const odd = { since, booksFinished: 2.5, pages: -10, meetingsHeld: "4", typicalAttendance: 0 };
  const history = { since, booksFinished: 3, pages: 0, meetingsHeld: 0, typicalAttendance: null };
  expect(parseClubHistory(odd)).toEqual(history);
  // Without a readable start date the whole history is dropped, whatever the counts say.
  expect(parseClubHistory({ ...odd, since: "soon" })).toBeNull();
  // Pages alone don't make a history: 900 of them with no finished book or meeting still give
  // false.
  expect(hasClubHistory({ ...history, booksFinished: 0, pages: 900 })).toBe(false);
  expect(getVisibleRequestStatus("approved")).toBeNull();
  expect(cleanInviteCode(" 0123456789AB ")).toBe("0123456789ab");
  // A whole link isn't taken for a code.
  expect(cleanInviteCode(buildInviteLink("0123456789ab"))).toBeNull();
});

test("the page's store shows the newest load, and nothing once the page is left", async () => {
  // Collects the resolver of each load, so that the test decides when and in which order they
  // answer.
  const answers: ((data: string) => void)[] = [];
  const store = createClubPageStore(() => new Promise<string>((answer) => answers.push(answer)));
  // Before `activate`, a refresh doesn't even start a load.
  await store.refresh();
  expect(answers).toHaveLength(0);

  store.activate();
  const loads = [store.refresh(), store.refresh()];
  // The newer load answers first; the older answer that follows must not replace it.
  answers[1]?.("second");
  answers[0]?.("first");
  await Promise.all(loads);
  expect(store.getSnapshot()).toMatchObject({ data: "second", isLoading: false });

  const late = store.refresh();
  store.deactivate();
  // The third load answers after the page was left, so its data is ignored and the earlier
  // "second" is gone too.
  answers[2]?.("late");
  await late;
  expect(store.getSnapshot()).toMatchObject({ data: undefined, isLoading: false });
});
