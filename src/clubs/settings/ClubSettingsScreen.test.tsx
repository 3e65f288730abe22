import {
  act,
  fireEvent,
  screen,
  waitFor,
  waitForElementToBeRemoved,
} from "@testing-library/react-native";
import { type Href, router } from "expo-router";

import { openPage } from "../../../local/testing/openPage";
import { addReader, signInAs, sql } from "../../../local/testing/readers";
import { addClub, insert } from "../../../supabase/tests/rows";
import { ClubSettingsRouteScreen } from "./ClubSettingsScreen";

// One request a page.
jest.mock("../membership", () => {
  const actual = jest.requireActual<typeof import("../membership")>("../membership");
  return {
    ...actual,
    CLUB_REQUEST_PAGE_SIZE: 1,
    getClubRequests: async (...args: Parameters<typeof actual.getClubRequests>) =>
      (await actual.getClubRequests(...args)).slice(0, 1),
  };
});

const press = async (role: "button" | "radio" | "switch", name: string | RegExp) =>
  fireEvent.press(await screen.findByRole(role, { name }));

async function openSettings(role: "owner" | "moderator", askers: string[] = []) {
  const reader = await addReader();
  const club = await addClub({ [role]: reader });
  for (const displayName of askers) {
    const { id } = await addReader({ displayName });
    await insert("club_join_requests", { club_id: club.id, user_id: id, status: "pending" });
  }
  await signInAs(reader);
  openPage("clubs/[clubId]/settings", ClubSettingsRouteScreen, `/clubs/${club.id}/settings`);
  await screen.findByText("Porch Lights");

  const runSql = (text: string) => act(() => sql(text, [club.id]));
  return {
    readClub: async () => (await runSql("select * from public.clubs where id = $1"))[0],
    changeElsewhere: runSql,
  };
}

test("a club opens only once its owner has agreed to what they were asked", async () => {
  const { readClub, changeElsewhere } = await openSettings("owner");
  await press("radio", "Public");
  await screen.findByText(/^Make the club public\?/);
  await press("switch", "Show in club search");
  expect(await readClub()).toMatchObject({ visibility: "private", is_listed: false });

  await changeElsewhere(
    "update private.club_pick_settings set revision = revision + 1 where club_id = $1",
  );
  await press("button", "Make public");
  await screen.findByText(/^These settings have changed\./);
  expect(await readClub()).toMatchObject({ visibility: "private" });

  await waitFor(() => expect(screen.getByRole("switch", { name: "Show a preview" })).toBeEnabled());
  await press("radio", "Public");
  await press("button", "Make public");
  await screen.findByText("Anyone can join right away.");
  expect(await readClub()).toMatchObject({ visibility: "public", is_listed: false });
}, 30_000);

test("a typed description waits for its writer, and leaves alone what others changed", async () => {
  const { readClub, changeElsewhere } = await openSettings("moderator");
  fireEvent.changeText(await screen.findByLabelText("Description"), "By\n\n\nlamplight. ");
  act(() => router.push("/elsewhere" as Href));
  await changeElsewhere("update public.clubs set name = 'Lanterns' where id = $1");
  act(() => router.back());

  await screen.findByText("Lanterns");
  expect(screen.getByLabelText("Description").props.value).toBe("By\n\n\nlamplight. ");
  await press("button", "Save changes");
  await waitForElementToBeRemoved(() => screen.queryByText("Save changes"));
  expect(await readClub()).toMatchObject({ name: "Lanterns", description: "By\n\nlamplight." });
  expect(screen.queryByText("Joining and discovery")).toBeNull();

  // What is saved is no longer this reader's own.
  act(() => router.push("/elsewhere" as Href));
  await changeElsewhere("update public.clubs set description = 'By day.' where id = $1");
  act(() => router.back());
  await waitFor(() => expect(screen.getByLabelText("Description").props.value).toBe("By day."));
}, 30_000);

test("after each answer the next request comes up, also after one that somebody else gave", async () => {
  const { changeElsewhere } = await openSettings("moderator", ["Ann", "Bea", "Cleo"]);
  await press("button", "Approve: Ann");
  await press("button", "Approve");
  await screen.findByText("Bea");

  await changeElsewhere(
    `update public.club_join_requests set status = 'cancelled' where club_id = $1
     and user_id = (select id from public.profiles where display_name = 'Bea')`,
  );
  await press("button", "Decline: Bea");
  await press("button", "Decline");
  await screen.findByText("This request has already been handled.");
  await press("button", "Decline: Cleo");
  await press("button", "Decline");
  await waitForElementToBeRemoved(() => screen.queryByText("Join requests"));
}, 30_000);
