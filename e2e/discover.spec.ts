import { expect, test } from "@playwright/test";

import { sql } from "../local/testing/backend";
import { addReader, befriend } from "../local/testing/people";
import { openAs, openTab, shownText } from "./app";

test("a friend's review leads to a book that is saved, hidden and brought back", async ({
  page,
}) => {
  const [reader, friend] = [await addReader(), await addReader({ displayName: "Ben Okoro" })];
  await befriend(reader, friend);
  await sql(
    `insert into public.reviews (user_id, work_id, stars, body)
     select $1, id, 5, 'A house full of secrets.' from public.works where title = 'Rebecca'`,
    [friend.id],
  );
  await openAs(page, reader);
  await openTab(page, "Discover");

  await expect(shownText(page, "Ben Okoro recommends")).toBeVisible();
  await page.getByRole("button", { name: "Save", exact: true }).first().click();
  await expect(page.getByRole("button", { name: "Saved" })).toBeVisible();

  await page.getByRole("button", { name: "Not interested" }).first().click();
  await expect(shownText(page, "Hidden Rebecca")).toBeVisible();
  await expect(shownText(page, "A house full of secrets.")).toBeHidden();
  await page.getByRole("button", { name: "Undo" }).click();
  await expect(shownText(page, "A house full of secrets.")).toBeVisible();

  await page.getByRole("button", { name: "Filter Discover" }).click();
  await page.getByRole("checkbox", { name: "Horror" }).click();
  await page.getByRole("button", { name: "Show books" }).click();
  await expect(page.getByRole("button", { name: "Remove Horror" })).toBeVisible();
  await expect(shownText(page, "A house full of secrets.")).toBeHidden();
  await page.getByRole("button", { name: "Remove Horror" }).click();

  await page.getByRole("button", { name: "Open Rebecca" }).click();
  await expect(page.getByRole("button", { name: "Start reading" })).toBeVisible();
});
