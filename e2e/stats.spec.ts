/*
 * Follows a new reader from setting a yearly goal to seeing a finished book counted towards it.
 * The goal is checked at 0 of 12 before the book is marked, so the later 1 of 12 can come only
 * from that change, made on another tab.
 */
import { expect, test } from "@playwright/test";

import { addReader } from "../local/testing/people";
import { openAs, openTab, shownText } from "./app";

test("a reader sets a goal, finishes a book, and their year shows it", async ({ page }) => {
  await openAs(page, await addReader());

  await openTab(page, "Profile");
  await page.getByRole("button", { name: /Open reading stats$/ }).click();
  await page.getByRole("button", { name: "Set a reading goal" }).click();
  await page.getByLabel(/^Books to read in/).fill("12");
  await page.getByRole("button", { name: "Save goal" }).click();
  await expect(page.getByRole("img", { name: "0 of 12 books" })).toBeVisible();

  await openTab(page, "Discover");
  await page.getByLabel("Search books").fill("diary of a nobody");
  await page.getByRole("button", { name: /^The Diary of a Nobody/ }).click();
  await page.getByRole("button", { name: "Status", exact: true }).click();
  await page.getByRole("radio", { name: "Finished", exact: true }).click();
  await expect(shownText(page, "You finished it! How was it?")).toBeVisible();

  await openTab(page, "Profile");
  await expect(page.getByRole("img", { name: "1 of 12 books" })).toBeVisible();
  await page.getByRole("button", { name: "See it" }).click();
  // Looked for within the dialog, so that a link of the same name on the page behind it can't be
  // taken instead.
  await page
    .getByRole("dialog")
    .getByRole("link", { name: /^The Diary of a Nobody/ })
    .click();
  await expect(page.getByRole("heading", { name: "The Diary of a Nobody" })).toBeVisible();
});
