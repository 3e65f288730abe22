import { expect, test } from "@playwright/test";

import { sql } from "../local/testing/backend";
import { addFriends, addReader } from "../local/testing/people";
import { openAs, shownText } from "./app";

test("a reader writes down a quote, finds it again and shares it with a friend", async ({
  page,
  browser,
}) => {
  const [ada, ben] = await addFriends(2);
  if (!ada || !ben) throw new Error("There are no readers.");
  const [book] = await sql<{ id: string }>("select id from public.works where title = 'Lord Jim'");
  const passage = "He was an inch, perhaps two, under six feet";

  await openAs(page, ada);
  await page.goto(`/book/${book?.id}`);
  await page.getByRole("link", { name: /^Your notes: Jot down/ }).click();
  await page.getByRole("radio", { name: "Quote" }).click();
  await page.getByLabel("Quote", { exact: true }).fill(passage);
  await page.getByLabel("Page (optional)").fill("1");
  await page.getByRole("button", { name: "Save" }).click();
  await expect(shownText(page, "p. 1")).toBeVisible();

  await page.getByRole("link", { name: "See all your notes" }).click();
  await page.getByLabel("Search your notes").fill("jim six feet");
  await expect(shownText(page, "1 entry").first()).toBeVisible();
  await page.getByRole("button", { name: "Edit quote" }).click();
  await page.getByRole("radio", { name: "Friends" }).click();
  await page.getByRole("button", { name: "Save" }).click();
  await expect(shownText(page, "Shared with friends")).toBeVisible();

  const benPage = await browser.newPage();
  await openAs(benPage, ben);
  await benPage.goto(`/book/${book?.id}`);
  await expect(shownText(benPage, passage)).toBeVisible();
  await benPage.getByRole("button", { name: `${ada.username}'s note` }).click();
  await benPage.getByRole("button", { name: "Report note" }).click();
  await benPage.getByRole("button", { name: "Spam" }).click();
  await expect(shownText(benPage, "Thanks. We'll review this report.")).toBeVisible();
});

test("a word is saved with a meaning from the dictionary", async ({ page }) => {
  await openAs(page, await addReader());
  const [book] = await sql<{ id: string }>("select id from public.works where title = 'Botchan'");
  await page.goto(`/book/${book?.id}/notes?add=1`);

  await page.getByRole("radio", { name: "Word" }).click();
  await page.getByLabel("Word", { exact: true }).fill("読んでいた");
  await page.getByRole("button", { name: /^Look up/ }).click();
  await page.getByRole("radio", { name: /to read/ }).click();
  await page.getByRole("button", { name: "Save" }).click();
  await page.getByRole("link", { name: "See all your notes" }).click();
  await page.getByRole("tab", { name: "Words" }).click();
  await expect(shownText(page, "読んでいた")).toBeVisible();
  await expect(shownText(page, "to read")).toBeVisible();
});
