import { expect, type Page, test } from "@playwright/test";

import { addReader } from "../local/testing/people";
import { openAs, openTab, shownText } from "./app";

async function changeRole(page: Page, member: string, action: string): Promise<void> {
  await page.getByRole("tab", { name: "Members", exact: true }).click();
  await page.getByRole("button", { name: `Options for ${member}` }).click();
  await page.getByRole("button", { name: action }).click();
}

async function announce(page: Page, text: string): Promise<void> {
  await page.getByRole("button", { name: "Post" }).click();
  await page.getByLabel("Announcement", { exact: true }).fill(text);
  await page.getByRole("button", { name: "Post announcement" }).click();
}

test("a reader joins a club, helps to run it for a while and leaves", async ({ page, browser }) => {
  const owner = await addReader();
  await openAs(page, owner);
  await openTab(page, "Clubs");
  await page.getByRole("button", { name: "Create a club" }).click();
  await page.getByLabel("Club name").fill("Porch Lights");
  await page.getByRole("button", { name: "Create club" }).click();
  await expect(shownText(page, "Private · 1 member")).toBeVisible();

  const invite = { club_id: page.url().split("/").pop(), created_by: owner.id };
  const { data } = await owner.client.from("club_invites").insert(invite).select("code").single();
  const theirs = await browser.newPage();
  await openAs(theirs, await addReader({ displayName: "Ben Reed" }));
  await theirs.goto(`/join?code=${data?.code}`);
  await theirs.getByRole("button", { name: "Join club" }).click();
  await expect(shownText(theirs, "No current book selected.")).toBeVisible();

  await page.reload();
  await changeRole(page, "Ben Reed", "Make moderator");
  await expect(shownText(page, /^Moderator/)).toBeVisible();
  await theirs.reload();
  await announce(theirs, "Cake at eight.");
  await expect(theirs.getByRole("button", { name: "Announcement options" })).toBeVisible();
  // The form is gone, and the keyboard goes on where it was opened.
  await expect(theirs.getByRole("button", { name: "Post" })).toBeFocused();

  // Going back shows the club's first tab before it leaves the page.
  await page.getByRole("link", { name: /back$/ }).click();
  await expect(shownText(page, "Cake at eight.")).toBeVisible();
  await changeRole(page, "Ben Reed", "Make member");
  await expect(shownText(page, /^Moderator/)).toBeHidden();

  // What is written before that is known is refused, and stays.
  await announce(theirs, "And tea.");
  await expect(shownText(theirs, /no longer one of the club's moderators/)).toBeVisible();
  await expect(theirs.getByLabel("Announcement", { exact: true })).toHaveValue("And tea.");

  await theirs.getByRole("button", { name: "Club options" }).click();
  await theirs.getByRole("button", { name: "Leave club" }).click();
  await theirs.getByRole("button", { name: "Leave club" }).click();
  await expect(theirs.getByRole("heading", { name: "Porch Lights" })).toBeHidden();
  await page.reload();
  await expect(shownText(page, "Private · 1 member")).toBeVisible();
});

test("a new club is found in the directory, and by a link before signing in", async ({
  page,
  browser,
}) => {
  const [founder, ben, cleo] = await Promise.all([addReader(), addReader(), addReader()]);
  await openAs(page, founder);
  await openTab(page, "Clubs");
  await page.getByRole("button", { name: "Create a club" }).click();
  const [chooser] = await Promise.all([
    page.waitForEvent("filechooser"),
    page.getByRole("button", { name: "Add photo" }).click(),
  ]);
  await chooser.setFiles("docs/quillmere.png");
  await page.getByLabel("Club name").fill("The Lamplighters");
  await page.getByRole("button", { name: "Horror" }).click();
  await page.getByRole("radio", { name: "Public" }).click();
  await page.getByRole("button", { name: "Create club" }).click();
  await expect(shownText(page, "Public · 1 member")).toBeVisible();

  const bens = await browser.newPage();
  await openAs(bens, ben);
  await openTab(bens, "Clubs");
  await bens.getByRole("tab", { name: "Explore clubs" }).click();
  await bens.getByLabel("Search clubs").fill("lamplight");
  const card = bens.getByRole("link", { name: "Open The Lamplighters" });
  await expect(card.getByText("Horror")).toBeVisible();
  await expect(card.locator("img")).toHaveAttribute("src", /club-avatars/);
  await card.click();
  await bens.getByRole("button", { name: "Join club" }).click();
  await expect(shownText(bens, "Public · 2 members")).toBeVisible();

  await page.getByRole("button", { name: /^Club options/ }).click();
  await page.getByRole("button", { name: "Manage club" }).click();
  await page.getByRole("button", { name: "Create a 7-day link" }).click();
  const code = await shownText(page, /^[0-9a-f]{12}$/).innerText();
  const cleos = await browser.newPage();
  await cleos.goto(`/join?code=${code}`);
  await cleos.getByLabel("Email or username").fill(cleo.email);
  await cleos.getByLabel("Password", { exact: true }).fill(cleo.password);
  await cleos.getByRole("button", { name: "Sign in" }).click();
  await cleos.getByRole("button", { name: "Join club" }).click();
  await expect(shownText(cleos, "Public · 3 members")).toBeVisible();

  await page.getByRole("radio", { name: "Private" }).click();
  await expect(shownText(page, /^People join by invitation/)).toBeVisible();
  await page.getByRole("button", { name: /^Transfer ownership/ }).click();
  await page.getByRole("button", { name: `@${ben.username}` }).click();
  await page.getByRole("button", { name: "Transfer ownership", exact: true }).click();
  await expect(shownText(page, "You're a moderator")).toBeVisible();
});
