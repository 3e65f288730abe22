import { expect, test } from "@playwright/test";

import { addReader } from "../local/testing/people";
import { openAs, openTab } from "./app";

test("two readers become friends", async ({ page, browser }) => {
  const [ada, ben] = await Promise.all([addReader(), addReader()]);
  const benPage = await browser.newPage();
  await Promise.all([openAs(page, ada), openAs(benPage, ben)]);

  await openTab(page, "Clubs");
  await page.getByRole("tab", { name: "People" }).click();
  await page.getByLabel("Search people").fill(`@${ben.username}`);
  await page.getByRole("button", { name: ben.username }).click();
  await page.getByRole("button", { name: "Add friend" }).click();
  await expect(page.getByRole("button", { name: "Cancel request" })).toBeVisible();

  await openTab(benPage, "Profile");
  await benPage.getByRole("button", { name: "1 friend request" }).click();
  await benPage.getByRole("button", { name: `Accept @${ada.username}` }).click();
  await expect(benPage.getByRole("button", { name: "1 friend", exact: true })).toBeVisible();

  await page.reload();
  await expect(page.getByRole("button", { name: "Friends", exact: true })).toBeVisible();
});
