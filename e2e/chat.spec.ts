import { expect, type Page, test } from "@playwright/test";

import { addFriends, type Reader } from "../local/testing/people";
import { openAs, shownText } from "./app";

async function say(page: Page, text: string): Promise<void> {
  await page.getByLabel("Message", { exact: true }).fill(text);
  await page.getByRole("button", { name: "Send", exact: true }).click();
}

async function openOptions(page: Page, text: string): Promise<void> {
  // An answer to it repeats its text; the list begins with the newest.
  const message = page.getByRole("article", { name: text }).last();
  await message.hover();
  await message.locator("..").getByRole("button", { name: "Message options" }).click();
}

test("two friends talk, and each sees at once what the other does", async ({ page, browser }) => {
  const [ada, ben] = (await addFriends(2)) as [Reader, Reader];
  const { data: chat } = await ada.client.rpc("create_conversation", { p_member_ids: [ben.id] });
  const theirs = await browser.newPage();
  for (const [window, reader] of [
    [page, ada],
    [theirs, ben],
  ] as const) {
    await openAs(window, reader);
    await window.goto(`/chat/${chat}`);
  }

  await say(page, "Have you finished it?");
  await expect(shownText(theirs, "Have you finished it?")).toBeVisible();
  await openOptions(theirs, "Have you finished it?");
  await theirs.getByRole("button", { name: "Love" }).click();
  await expect(page.getByRole("button", { name: "Love, 1" })).toBeVisible();

  await openOptions(theirs, "Have you finished it?");
  await theirs.getByRole("button", { name: "Reply" }).click();
  await say(theirs, "Almost.");
  await expect(page.getByRole("article", { name: /In reply to You .*Almost/ })).toBeVisible();

  await openOptions(theirs, "Almost.");
  await theirs.getByRole("button", { name: "Edit" }).click();
  await theirs.getByLabel("Message", { exact: true }).fill("Yes!");
  await theirs.getByRole("button", { name: "Save edit" }).click();
  await expect(shownText(page, "Yes!")).toBeVisible();

  await openOptions(page, "Have you finished it?");
  await page.getByRole("button", { name: "Delete" }).click();
  await page.getByRole("button", { name: "Delete" }).click();
  await expect(shownText(theirs, "Message deleted")).toBeVisible();
  await expect(shownText(theirs, "The original message isn't available.")).toBeVisible();
});
