import { expect, test } from "@playwright/test";

import { addReader } from "../local/testing/people";
import { openAs, openTab, shownText } from "./app";

test("a reader finds a book, reads it and rates it", async ({ page }) => {
  await openAs(page, await addReader());

  await openTab(page, "Discover");
  await page.getByLabel("Search books").fill("diary of a nobody");
  await page.getByRole("button", { name: /^The Diary of a Nobody/ }).click();
  await page.getByRole("button", { name: "Start reading" }).click();

  await page.getByRole("button", { name: "Update progress" }).click();
  await page.getByLabel("Page you're on").fill("176");
  await page.getByRole("button", { name: "Save progress" }).click();
  await expect(shownText(page, /^Page 176 of/)).toBeVisible();

  await page.getByRole("button", { name: "Mark finished" }).click();
  await page.getByRole("button", { name: "Rate 2 stars" }).click();
  await page.getByRole("button", { name: "Save", exact: true }).first().click();
  await expect(page.getByRole("img", { name: "2 out of 5 stars" })).toBeVisible();

  await openTab(page, "Books");
  await expect(
    page.getByRole("button", { name: /^The Diary of a Nobody. Finished/ }),
  ).toBeVisible();
});
