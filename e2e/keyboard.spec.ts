import { expect, test } from "@playwright/test";

import { addReader } from "../local/testing/people";
import { openAs, openTab } from "./app";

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
