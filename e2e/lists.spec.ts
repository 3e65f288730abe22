import { expect, test } from "@playwright/test";

import { sql } from "../local/testing/backend";
import { addReader } from "../local/testing/people";
import { openAs } from "./app";

test("a new list keeps the order that its reader gives it", async ({ page }) => {
  const reader = await addReader();
  const titles = ["Emma", "Middlemarch", "Rebecca"];
  await sql(
    `insert into public.wishlist_items (user_id, work_id)
     select $1, id from public.works where title = any($2)`,
    [reader.id, titles],
  );
  await openAs(page, reader);

  await page.getByRole("button", { name: /^Choose what to show/ }).click();
  await page.getByRole("button", { name: "New list" }).click();
  await page.getByLabel("List name").fill("Winter");
  await page.getByRole("button", { name: "Create list" }).click();

  await page.getByRole("button", { name: "Add books" }).click();
  for (const title of titles) await page.getByRole("button", { name: title }).click();
  await page.getByRole("button", { name: "Add 3 books" }).click();

  await page.getByRole("button", { name: "Options for Winter" }).click();
  await page.getByRole("button", { name: "Change order" }).click();
  await page.getByRole("button", { name: /^Place 3: Rebecca/ }).click();
  await page.getByLabel("New place, 1 to 3").fill("1");
  await page.getByRole("button", { name: "Move", exact: true }).click();
  await expect(page.getByRole("button", { name: /^Place 1: Rebecca/ })).toBeVisible();

  await page.reload();
  await expect(page.getByRole("button", { name: /^Place \d: / })).toHaveText(["1", "2", "3"]);
  await expect(page.getByRole("button", { name: /^Place 1: Rebecca/ })).toBeVisible();
});
