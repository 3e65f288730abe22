import { expect, test } from "@playwright/test";

import { addReader } from "../local/testing/people";
import { openTab, shownText, signIn } from "./app";

test("a new reader is welcomed once, on all their devices", async ({ page, browser }) => {
  const { email, password } = await addReader();
  await page.goto("/");
  await signIn(page, email, password);

  const welcome = page.getByRole("dialog", { name: "Welcome to Quillmere" });
  await welcome.getByRole("checkbox", { name: /^With friends/ }).click();
  await welcome.getByRole("button", { name: "Continue" }).click();
  await expect(shownText(page, "Invite a friend")).toBeVisible();

  // What is new would follow for somebody who knew the app before.
  await openTab(page, "Books");
  await expect(shownText(page, "Read together, at your own pace")).toBeVisible();
  await expect(page.getByRole("dialog")).toHaveCount(0);
  await page.getByRole("button", { name: "Not now" }).click();
  await expect(shownText(page, "Read together, at your own pace")).toHaveCount(0);

  const otherDevice = await browser.newPage();
  await otherDevice.goto("/");
  const state = otherDevice.waitForResponse(/get_welcome_state/);
  await signIn(otherDevice, email, password);
  await (await state).finished();
  await otherDevice.getByRole("button", { name: "Add", exact: true }).click();
  await expect(otherDevice.getByRole("dialog")).toHaveCount(1);
  await expect(shownText(otherDevice, "Read together, at your own pace")).toHaveCount(0);
});
