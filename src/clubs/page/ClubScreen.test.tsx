/*
 * Drives the club's whole page through its route, with a database behind it, and checks what
 * survives when a reader goes back, leaves or loses their role. openClub prepares a club, signs
 * the reader in and waits for the page; the tests then press buttons by their visible names. Two
 * calls are mocked so that a test can hold an answer back and refuse it at a chosen moment.
 */
import { act, fireEvent, screen } from "@testing-library/react-native";
import { type Href, router } from "expo-router";

import { openPage } from "../../../local/testing/openPage";
import { addReader, type Reader, signInAs, sql } from "../../../local/testing/readers";
import { addClub } from "../../../supabase/tests/rows";
import { postClubAnnouncement } from "../announcements";
import { joinPublicClub } from "../membership";
import { ClubRouteScreen } from "./ClubScreen";

// Wraps the real function, so announcements are really posted except where a test replaces a
// single call.
jest.mock("../announcements", () => ({
  ...jest.requireActual<object>("../announcements"),
  postClubAnnouncement: jest.fn(jest.requireActual("../announcements").postClubAnnouncement),
}));
// Has no behaviour of its own: a test that presses the button for joining must first say what
// comes back.
jest.mock("../membership", () => ({
  ...jest.requireActual<object>("../membership"),
  joinPublicClub: jest.fn(),
}));

/**
 * Waits for the button or tab to appear, so a press can follow directly on a step that still loads
 * something.
 */
const press = async (role: "button" | "tab", name: string) =>
  fireEvent.press(await screen.findByRole(role, { name }));
/**
 * Puts another page on top, so the club's page stays in the stack beneath it; goBack from the
 * club's page takes that page away instead.
 */
const lookElsewhere = () => act(() => router.push("/elsewhere" as Href));
const goBack = () => act(() => router.back());
const openAgain = (clubId: string) => act(() => router.push(`/clubs/${clubId}` as Href));

/**
 * With null the club is created without this reader, who then sees it as a visitor. The wait at
 * the end keeps a test from pressing anything before the club has loaded.
 */
async function openClub(reader: Reader, role: "moderator" | null) {
  const { id } = await addClub(role ? { [role]: reader } : {}, {
    visibility: "public",
    is_listed: true,
  });
  await signInAs(reader);
  openPage("clubs/[clubId]/index", ClubRouteScreen, `/clubs/${id}`);
  await screen.findByText("Porch Lights");
  return id;
}

// Opens four things on top of each other: a begun announcement, the members tab, the report form
// and the picker. Going back then has to undo them in reverse order.
test("going back closes what is open, step by step, and a begun text waits", async () => {
  await openClub(await addReader(), "moderator");
  await press("button", "Post");
  fireEvent.changeText(screen.getByLabelText("Announcement"), "Cake at");
  await press("tab", "Members");
  await press("button", "Club options");
  await press("button", "Report club");
  fireEvent.changeText(screen.getByLabelText("Details (optional)"), "It is");
  await press("button", "Club options");
  await press("button", "Choose current book");
  expect(screen.queryByLabelText("Details (optional)")).toBeNull();

  // The picker closes first and the report form it had covered returns. A visit to another page in
  // between must not count as a step back, nor lose the text.
  goBack();
  await screen.findByLabelText("Details (optional)");
  lookElsewhere();
  goBack();
  await screen.findByText("Porch Lights");
  expect(screen.getByLabelText("Details (optional)").props.value).toBe("It is");

  // Closes the form and leaves the members tab, known by its title.
  goBack();
  await screen.findByText("1 member");
  // The first round finds the text, since going back merely hid the form. Cancel throws it away,
  // so the second round finds the field empty.
  for (const kept of ["It is", ""]) {
    await press("button", "Club options");
    await press("button", "Report club");
    expect(screen.getByLabelText("Details (optional)").props.value).toBe(kept);
    await press("button", "Cancel");
  }
  // One step leads from the members to the overview, where the announcement is still being
  // written; the next one leaves the club.
  goBack();
  expect((await screen.findByLabelText("Announcement")).props.value).toBe("Cake at");
  goBack();
  expect(screen.queryByText("Porch Lights")).toBeNull();
}, 30_000);

test("an announcement on its way can't be posted again, unless it fails", async () => {
  await openClub(await addReader(), "moderator");
  // Takes over the promise's reject function. A promise runs its callback at once, so the real one
  // is in place before it is called further down.
  let refuse: (reason: Error) => void = () => undefined;
  // Holds back one answer only; later calls reach the real function again.
  jest.mocked(postClubAnnouncement).mockReturnValueOnce(new Promise((_, no) => (refuse = no)));
  await press("button", "Post");
  fireEvent.changeText(screen.getByLabelText("Announcement"), "Cake at eight.");
  await press("button", "Post announcement");
  lookElsewhere();
  goBack();
  // The page was left and reopened meanwhile, so the busy state must have outlasted the visit
  // elsewhere.
  expect(await screen.findByRole("button", { name: "Post announcement" })).toBeBusy();

  // After the refusal the button works again and the text is still there for another try.
  await act(async () => refuse(new Error("The line is down.")));
  await screen.findByText("The line is down.");
  expect(screen.getByRole("button", { name: "Post announcement" })).toBeEnabled();
  expect(screen.getByLabelText("Announcement").props.value).toBe("Cake at eight.");
}, 30_000);

test("whoever loses the role while they write keeps the text, and learns why it can't be posted", async () => {
  const reader = await addReader();
  const clubId = await openClub(reader, "moderator");
  await press("button", "Post");
  fireEvent.changeText(screen.getByLabelText("Announcement"), "Cake at eight.");
  // Changed behind the page's back: it still takes the reader for a moderator and offers the
  // button, so the refusal comes from the attempt to post.
  await sql("delete from public.club_members where club_id = $1", [clubId]);
  await press("button", "Post announcement");
  await screen.findByText(/no longer one of the club's moderators/);
  expect(screen.getByLabelText("Announcement").props.value).toBe("Cake at eight.");
  // The text can still be discarded by someone who is no longer allowed to post it.
  await press("button", "Delete");
  expect(screen.queryByLabelText("Announcement")).toBeNull();
}, 30_000);

// In the first case the page stays in the stack, in the second it is gone and opened afresh. Only
// openAgain makes use of the club's id that is passed to comeBack.
test.each([
  ["for another one", lookElsewhere, goBack],
  ["for good", goBack, openAgain],
])(
  "what went wrong after the page was left %s is told once, on return",
  async (_, leave, comeBack) => {
    const clubId = await openClub(await addReader(), null);
    let refuse: (reason: Error) => void = () => undefined;
    // Still pending when the page is left, so that the refusal arrives while nobody is looking at
    // it.
    jest.mocked(joinPublicClub).mockReturnValue(new Promise((_, reject) => (refuse = reject)));
    await press("button", "Join club");
    leave();
    await act(async () => refuse(new Error("The door is locked.")));
    comeBack(clubId);
    await screen.findByText("Porch Lights");
    // Throws if the text is missing, so it needs no expect around it.
    screen.getByText("The door is locked.");
    // A second visit must be free of the message, which was told on the first return.
    goBack();
    openAgain(clubId);
    await screen.findByText("Porch Lights");
    expect(screen.queryByText("The door is locked.")).toBeNull();
  },
  30_000,
);

test("a visitor's page asks for nothing that only members may read", async () => {
  // Records the requests and lets them through. It is set before the club is opened, so that the
  // page's first requests are caught too.
  const fetched = jest.spyOn(globalThis, "fetch");
  await openClub(await addReader(), null);
  await screen.findByRole("button", { name: "Join club" });
  // The recorded results are the promises that fetch returned, so they are awaited before their
  // status can be read.
  const replies = await Promise.all(fetched.mock.results.map(({ value }) => value as Response));
  // Comparing addresses instead of a count makes a failing test name the requests that were
  // refused.
  expect(replies.filter(({ ok }) => !ok).map(({ url }) => url)).toEqual([]);
});
