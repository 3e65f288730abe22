import { expect, test } from "@playwright/test";

import { addReader } from "../local/testing/people";
import { openAs, openTab } from "./app";

test("a reader chooses a theme, which stays after signing out", async ({ page }) => {
  await openAs(page, await addReader());
  await openTab(page, "Profile");
  await page.getByRole("button", { name: "Settings" }).click();

  await page.getByRole("button", { name: "Theme" }).click();
  await page.getByRole("radio", { name: "Light" }).click();
  const light = "rgb(246, 240, 228)";
  await expect(page.locator("body")).toHaveCSS("background-color", light);

  await page.getByRole("button", { name: "Sign out" }).click();
  await expect(page.getByRole("button", { name: "Sign in" })).toBeVisible();
  await page.reload();
  await expect(page.getByRole("button", { name: "Sign in" })).toBeVisible();
  await expect(page.locator("body")).toHaveCSS("background-color", light);
});
