import { expect, type Page, test } from "@playwright/test";

import { addReader, befriend } from "../local/testing/people";
import { openAs, openTab, shownText } from "./app";

async function write(page: Page, text: string): Promise<void> {
  await page.getByLabel("Message", { exact: true }).fill(text);
  await page.getByRole("button", { name: "Send", exact: true }).click();
}

test("a stranger's request becomes a chat, and friends a group", async ({ page, browser }) => {
  const [ada, ben, clara] = await Promise.all(
    ["Ada Marlow", "Ben Reed", "Clara Winther"].map((displayName) => addReader({ displayName })),
  );
  if (!ada || !ben || !clara) throw new Error("There are three.");
  await befriend(ada, clara);
  const benPage = await browser.newPage();
  await Promise.all([openAs(page, ada), openAs(benPage, ben)]);

  await openTab(benPage, "Messages");
  await benPage.getByRole("button", { name: "New message" }).first().click();
  await benPage.getByLabel("To", { exact: true }).fill(`@${ada.username}`);
  await benPage.getByRole("button", { name: "Send Ada Marlow a message request" }).click();
  await write(benPage, "Is the bookstall yours?");

  // Without a reload, from another tab.
  await page.getByRole("tab", { name: /^Messages, 1 / }).click();
  await page.getByRole("button", { name: "1 message request" }).click();
  await page.getByRole("button", { name: "Accept" }).click();
  await write(page, "Every Saturday.");
  await expect(shownText(benPage, "Every Saturday.")).toBeVisible();

  await befriend(ada, ben);
  await page.goto("/chat/new");
  await page.getByRole("button", { name: "New group" }).click();
  await page.getByRole("checkbox", { name: "Ben Reed" }).click();
  await page.getByRole("checkbox", { name: "Clara Winther" }).click();
  await page.getByLabel("Group name (optional)").fill("Bookstall");
  await page.getByRole("button", { name: "Create group (2)" }).click();
  await write(page, "Who brings the bags?");

  await benPage.goto("/messages");
  await benPage.getByRole("button", { name: /^Bookstall, Group chat\. Who brings/ }).click();
  await benPage.getByRole("button", { name: "Bookstall, open chat details" }).click();
  await benPage.getByRole("button", { name: "Leave group" }).click();
  await benPage.getByRole("dialog").getByRole("button", { name: "Leave group" }).click();
  await expect(shownText(benPage, "Every Saturday.")).toBeVisible();
  await expect(shownText(benPage, "Bookstall")).toBeHidden();
});
