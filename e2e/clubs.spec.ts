import { expect, type Page, test } from "@playwright/test";

import { addReader, type Reader } from "../local/testing/people";
import { openAs, shownText } from "./app";

async function addClub(owner: Reader, name: string): Promise<string> {
  const { data } = await owner.client.rpc("create_club_with_settings", {
    p_name: name,
    p_description: "One chapter an evening.",
    p_visibility: "public",
    p_is_listed: true,
    p_has_public_preview: true,
  });
  return `/clubs/${data}`;
}

async function setRole(page: Page, member: string, action: string): Promise<void> {
  await page.getByRole("tab", { name: "Members", exact: true }).click();
  await page.getByRole("button", { name: `Options for ${member}` }).click();
  await page.getByRole("button", { name: action }).click();
}

test("a reader joins a club, helps to run it for a while and leaves", async ({ page, browser }) => {
  const [owner, guest] = [await addReader(), await addReader({ displayName: "Ben Reed" })];
  const club = await addClub(owner, "Porch Lights");
  await openAs(page, owner);
  const theirs = await browser.newPage();
  await openAs(theirs, guest);

  await theirs.goto(club);
  await theirs.getByRole("button", { name: "Join club" }).click();
  await expect(shownText(theirs, "No current book selected.")).toBeVisible();

  await page.goto(club);
  await setRole(page, "Ben Reed", "Make moderator");
  await expect(shownText(page, /^Moderator/)).toBeVisible();

  await theirs.reload();
  await theirs.getByRole("button", { name: "Post" }).click();
  await theirs.getByLabel("Announcement", { exact: true }).fill("Cake at eight.");
  await theirs.getByRole("button", { name: "Post announcement" }).click();
  await expect(theirs.getByRole("button", { name: "Announcement options" })).toBeVisible();

  // Back shows the club's first tab before it leaves the page.
  await page.goBack();
  await expect(shownText(page, "Cake at eight.")).toBeVisible();
  await setRole(page, "Ben Reed", "Make member");
  await expect(shownText(page, /^Moderator/)).toBeHidden();

  // What was written before the news of it arrived isn't lost.
  await theirs.getByRole("button", { name: "Post" }).click();
  await theirs.getByLabel("Announcement", { exact: true }).fill("And tea.");
  await theirs.getByRole("button", { name: "Post announcement" }).click();
  await expect(shownText(theirs, /^Only the club's owner and moderators/)).toBeVisible();
  await expect(theirs.getByLabel("Announcement", { exact: true })).toHaveValue("And tea.");

  await theirs.getByRole("button", { name: "Club options" }).click();
  await theirs.getByRole("button", { name: "Leave club" }).click();
  await theirs.getByRole("button", { name: "Leave club" }).click();
  await expect(theirs).toHaveURL(/\/clubs$/);
  await page.reload();
  await expect(shownText(page, /1 member$/)).toBeVisible();
});
