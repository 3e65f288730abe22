import {
  fireEvent,
  render,
  screen,
  waitForElementToBeRemoved,
} from "@testing-library/react-native";
import { useState } from "react";
import { Text } from "react-native";

import { AuthProvider } from "@/account/AuthProvider";
import type { ClubRole } from "@/clubs/clubs";
import { type ClubView, START_VIEW } from "@/clubs/clubView";
import { useClub } from "@/clubs/useClub";

import { loseRequests } from "../../local/testing/network";
import { addReader, signInAs, sql } from "../../local/testing/readers";
import { addClub, addWork, insert } from "../../supabase/tests/rows";
import { ClubPicks } from "./ClubPicks";

jest.mock("expo-router", () => jest.requireActual<object>("../../local/testing/focusedPage"));
jest.mock("@/navigation/navigation", () => ({}));

afterEach(() => jest.restoreAllMocks());

function Page({ clubId, isManaging }: { clubId: string; isManaging: boolean }) {
  const club = useClub(clubId);
  const [view, setView] = useState<ClubView>(START_VIEW);
  const show = (changes: Partial<ClubView>) => setView((last) => ({ ...last, ...changes }));
  const { data: page } = club;
  if (!page?.role) return null;
  return (
    <>
      <Text>{view.notice}</Text>
      <Text>{view.confirmation?.message}</Text>
      <ClubPicks {...{ clubId, club, page, view, show, isManaging }} role={page.role} />
    </>
  );
}

/**
 * A club whose members vote on A, B and C; its list "Short" is in its preview, switched off, and "Long"
 * holds A and B.
 */
async function openPicks(role: ClubRole, isManaging = false) {
  const [owner, other] = [await addReader(), await addReader()];
  await signInAs(owner);
  const { id: clubId } = await addClub({ owner });
  await sql(
    `with list as (
       insert into private.club_pick_lists (club_id, name, kind, is_enabled)
       values ($1, 'Short', 'curated', false), ($1, 'Long', 'curated', true), ($1, 'Wishes', 'voted', true)
       returning id, name
     )
     update private.club_pick_settings
     set outsider_list_ids = array(select id from list where name = 'Short')
     where club_id = $1`,
    [clubId],
  );
  for (const title of ["A", "B", "C"]) {
    await sql("insert into private.club_pick_candidates (club_id, work_id) values ($1, $2)", [
      clubId,
      (await addWork({ title })).id,
    ]);
  }
  for (const title of ["A", "B"]) await addToLong(clubId, title);
  if (role !== "owner") {
    await insert("club_members", { club_id: clubId, user_id: other.id, role });
    await signInAs(other);
  }
  render(
    <AuthProvider>
      <Page clubId={clubId} isManaging={isManaging} />
    </AuthProvider>,
  );
  return clubId;
}

/** Puts a nominated book at the end of the list "Long". */
async function addToLong(clubId: string, title: string) {
  await sql(
    `insert into private.club_pick_books (list_id, work_id, position)
     select list.id, candidate.work_id, ascii(work.title)
     from private.club_pick_lists list
     join private.club_pick_candidates candidate on candidate.club_id = list.club_id
     join public.works work on work.id = candidate.work_id
     where list.club_id = $1 and list.name = 'Long' and work.title = $2`,
    [clubId, title],
  );
}

async function press(name: string) {
  fireEvent.press(await screen.findByRole("button", { name }));
}

const listThumbs = () =>
  screen
    .getAllByRole("button", { name: /^(Thumbs up|Remove your vote) for/ })
    .map(({ props }) => (props as { accessibilityLabel: string }).accessibilityLabel.slice(-1))
    .join("");

test("books stay where they are while a member votes, also when the counts can't be read again", async () => {
  const clubId = await openPicks("member");
  await press("Thumbs up for C");
  expect(await screen.findByText("1")).toBeVisible();
  expect(listThumbs()).toBe("ABC");

  loseRequests("get_club_pick");
  await press("Remove your vote for C");
  expect(await screen.findByText("Couldn't load candidates. Please try again.")).toBeVisible();
  expect(screen.getByText("Couldn't load club settings. Please try again.")).toBeVisible();
  expect(screen.getByRole("button", { name: "Thumbs up for C" })).toBeVisible();
  jest.restoreAllMocks();

  await sql("update private.club_pick_candidates set status = 'hidden' where club_id = $1", [
    clubId,
  ]);
  await press("Thumbs up for A");
  expect(await screen.findByText(/^This candidate is hidden or retired/)).toBeVisible();
  expect(screen.getByText("No candidate books yet.")).toBeVisible();
  expect(screen.queryByText(/^Couldn't load/)).toBeNull();
});

test("staff rename a list where members see it", async () => {
  await openPicks("moderator");
  await press("Options for Long");
  await press("Edit list");
  fireEvent.changeText(screen.getByLabelText("List name"), " wishes ");
  await press("Save changes");
  expect(await screen.findByText("Another list already uses this name.")).toBeVisible();
  fireEvent.changeText(screen.getByLabelText("List name"), " Longer ");
  await press("Save changes");
  await waitForElementToBeRemoved(() => screen.queryByLabelText("List name"));
  expect(screen.getByText("Longer")).toBeVisible();
});

test("staff take books off a list one after the other, and what another adds meanwhile stays", async () => {
  const clubId = await openPicks("moderator", true);
  await press("Options for Long");
  await press("Edit list");
  await press("Remove book: A");
  await addToLong(clubId, "C");
  await press("Remove book: B");
  expect(await screen.findByRole("button", { name: "Remove book: C" })).toBeVisible();
  expect(screen.queryByRole("button", { name: /^Remove book: [AB]/ })).toBeNull();

  await sql("delete from private.club_pick_lists where club_id = $1 and name = 'Long'", [clubId]);
  await press("Remove book: C");
  await waitForElementToBeRemoved(() => screen.queryByText("Long"));
  expect(screen.getByText("This list is unavailable in this club.")).toBeVisible();
});

test("only the owner shares a list with nonmembers again, and is asked about it", async () => {
  const findSwitch = () => screen.findByRole("switch", { name: "Short" });
  await openPicks("moderator", true);
  expect(await findSwitch()).toBeDisabled();
  screen.unmount();

  await openPicks("owner", true);
  fireEvent.press(await findSwitch());
  expect(await screen.findByText(/^Confirm before sharing more/)).toBeVisible();
  expect(await findSwitch()).not.toBeChecked();
});
