import { expect, test } from "@playwright/test";

import { sql } from "../local/testing/backend";
import { addFriends, addReader, type Reader } from "../local/testing/people";
import { openAs, openTab, shownText } from "./app";

test("the Tab key stops once at a group of choices, and the arrow keys go through it", async ({
  page,
}) => {
  await openAs(page, await addReader());
  await openTab(page, "Clubs");
  await page.getByRole("button", { name: "Create a club" }).click();
  const inviteOnly = page.getByRole("radio", { name: "Private" });
  const open = page.getByRole("radio", { name: "Public" });
  const next = page.getByRole("switch").first();

  await next.focus();
  await page.keyboard.press("Shift+Tab");
  await expect(inviteOnly).toBeFocused();
  await page.keyboard.press("ArrowRight");
  await expect(open).toBeFocused();
  await page.keyboard.press("Space");
  await expect(open).toBeChecked();

  await page.keyboard.press("ArrowRight");
  await expect(inviteOnly).toBeFocused();
  await page.keyboard.press("Tab");
  await expect(next).toBeFocused();
  await page.keyboard.press("Shift+Tab");
  await expect(open).toBeFocused();
});

test("a question isn't answered by the press that opens it", async ({ page }) => {
  const [host, friend] = (await addFriends(2)) as [Reader, Reader];
  const [work] = await sql<{ id: string }>("select id from public.works where title = 'Emma'");
  const { data: raft } = await host.client.rpc("start_buddy_read", {
    p_id: crypto.randomUUID(),
    p_work_id: work?.id,
    p_friend_ids: [friend.id],
  });
  await openAs(page, host);
  await page.goto(`/read-together/${raft}`);
  const options = page.getByRole("button", { name: "Raft options" });
  const closeRaft = page.getByRole("button", { name: "Close raft" });
  const question = page.getByRole("dialog", { name: /^Close this raft/ });

  await options.click();
  await closeRaft.click({ trial: true });
  const row = await closeRaft.boundingBox();
  if (!row) throw new Error("The row isn't there.");
  await page.mouse.dblclick(row.x + row.width / 2, row.y + row.height / 2, { delay: 20 });
  await expect(question).toBeVisible();
  await closeRaft.click({ trial: true });
  await expect(question).toBeVisible();
  await page.keyboard.press("Escape");

  await options.click();
  await closeRaft.click({ trial: true });
  await closeRaft.focus();
  await page.keyboard.press("Enter");
  await page.keyboard.press("Enter");
  const cancel = question.getByRole("button", { name: "Cancel" });
  await expect(cancel).toBeFocused();
  await cancel.click({ trial: true });
  await page.keyboard.down("Enter");
  await page.keyboard.down("Enter");
  await page.keyboard.up("Enter");
  await expect(question).toBeHidden();
  await expect(shownText(page, "Ended")).toHaveCount(0);
});

test("nor is a question in the page", async ({ page }) => {
  const [reader, friend] = (await addFriends(2)) as [Reader, Reader];
  await openAs(page, reader);
  await page.goto(`/u/${friend.username}`);
  const friends = page.getByRole("button", { name: "Friends", exact: true });
  const unfriend = page.getByRole("button", { name: "Unfriend" });
  const cancel = page.getByRole("button", { name: "Cancel" });

  await friends.click();
  // At once, where others wait until it can be pressed.
  await unfriend.click({ force: true });
  await unfriend.click({ trial: true });
  await cancel.click();

  await friends.focus();
  for (let presses = 0; presses < 4; presses++) await page.keyboard.down("Enter");
  await page.keyboard.up("Enter");
  await expect(cancel).toBeFocused();
  await cancel.press("Enter");
  await expect(unfriend).toBeHidden();
  await expect(friends).toBeVisible();
});
