/*
 * Tests the profile view as a visitor sees it, against a database that the tests change directly
 * through SQL. The network helpers hold back or lose chosen requests, so that a test can look at
 * the page in between or after a failure. Each test creates the profile's owner, and the shared
 * opening step signs in a second, new reader.
 */
import { fireEvent, render, screen, waitFor } from "@testing-library/react-native";

import { AuthProvider } from "@/account/AuthProvider";
import { requireUserId } from "@/backend/calls";

import { holdAnswers, loseAnswers, loseRequests } from "../../local/testing/network";
import { addReader, type Reader, signInAs, sql } from "../../local/testing/readers";
import { ProfileView } from "./ProfileView";

// Jest lifts these calls above the imports, so the factory loads its replacement itself instead of
// using an imported name.
jest.mock("expo-router", () => jest.requireActual<object>("../../local/testing/focusedPage"));
jest.mock("@/navigation/navigation", () => ({ useOwnPage: () => ({}) }));
afterEach(() => jest.restoreAllMocks());

/**
 * Waits for the username alone. What stands below the head may still be loading when this returns,
 * which the first test relies on.
 */
async function openProfile({ username }: Reader) {
  await signInAs(await addReader());
  render(
    <AuthProvider>
      <ProfileView username={username} />
    </AuthProvider>,
  );
  await screen.findByText(`@${username}`);
}
const press = (name: string) => fireEvent.press(screen.getByRole("button", { name }));

test("what stands below the head comes all at once", async () => {
  // Must be set up before the page opens, or the answer could arrive before it is held.
  const answers = holdAnswers("get_book_lists_of");
  const ben = await addReader();
  await sql("update profiles set finished_visibility = 'everyone' where id = $1", [ben.id]);

  await openProfile(ben);
  // The count line is absent while the answer about lists is held, and appears after its release.
  expect(screen.queryByText(/: 0 books$/)).toBeNull();
  await answers.release();
  expect(await screen.findByText(/: 0 books$/)).toBeTruthy();
});

test("after a failure the profile says what holds now", async () => {
  const ben = await addReader();
  await openProfile(ben);

  // The request takes effect although its answer is lost: the page goes on to offer cancelling it,
  // without an alert.
  loseAnswers("/friendships");
  press("Add friend");
  await screen.findByRole("button", { name: "Cancel request" });
  // Waits until the button can be pressed again, as the next step presses it.
  await waitFor(() => expect(screen.getByRole("button", { name: "Follow" })).toBeEnabled());
  expect(screen.queryByRole("alert")).toBeNull();

  // Changed behind the page's back, so the page still offers to follow. The refusal must then both
  // be explained and remove the button.
  await sql("update profiles set allow_followers = false where id = $1", [ben.id]);
  press("Follow");
  expect(await screen.findByText("This reader can't be followed.")).toBeTruthy();
  expect(screen.queryByRole("button", { name: "Follow" })).toBeNull();
});

test("a block that fails is said, whatever else has changed, and leaves open what was opened since", async () => {
  const ben = await addReader();
  await openProfile(ben);

  // Holds the follow open while the block dialog is opened, so that its answer arrives with the
  // dialog already there.
  const answers = holdAnswers("/follows");
  press("Follow");
  press("More");
  press("Block");
  await answers.release();
  await screen.findByRole("button", { name: "Following" });

  // Makes a second change that the page doesn't know of: the profile's owner has asked the reader
  // to be friends.
  await sql("insert into friendships (requester_id, addressee_id) values ($1, $2)", [
    ben.id,
    await requireUserId(),
  ]);
  loseRequests("/blocks");
  press("Block");
  expect(await screen.findByText("Something went wrong. Please try again.")).toBeTruthy();
  // The dialog's title is still there, so the failure didn't close it.
  expect(screen.getByText(/^Block @/)).toBeTruthy();
});
