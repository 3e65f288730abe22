import { expect, test } from "@playwright/test";

import { sql } from "../local/testing/backend";
import { addReader } from "../local/testing/people";
import { openAs, shownText } from "./app";

test("a club meets, answers and cuts its book into sections", async ({ page, browser }) => {
  const [owner, member] = [await addReader(), await addReader()];
  const [club] = await sql<{ id: string }>(
    `insert into public.clubs (name, visibility, is_listed, has_public_preview)
     values ('Porch Lights', 'private', false, false) returning id`,
  );
  await sql(
    `insert into public.club_members (club_id, user_id, role)
     values ($1, $2, 'owner'), ($1, $3, 'member')`,
    [club?.id, owner.id, member.id],
  );
  await sql(
    `insert into public.club_books (club_id, work_id, status)
     select $1, id, 'current' from public.works where title = 'Middlemarch'`,
    [club?.id],
  );

  await openAs(page, owner);
  await page.goto(`/clubs/${club?.id}`);
  await page.getByRole("button", { name: "Plan a meeting" }).click();
  await page.getByLabel("Title").fill("The first evening");
  await page.getByRole("button", { name: "Change Date" }).click();
  const nextWeek = new Date(Date.now() + 7 * 24 * 60 * 60 * 1000);
  await page.locator("input[type=date]").fill(nextWeek.toISOString().slice(0, 10));
  await page.getByRole("button", { name: "Plan meeting" }).click();
  await expect(shownText(page, "Next meeting")).toBeVisible();

  await page.getByRole("button", { name: "Options for Middlemarch" }).click();
  await page.getByRole("button", { name: "Reading schedule" }).click();
  await page.getByRole("button", { name: "Split into 4 sections" }).click();
  await page.getByRole("button", { name: "Save schedule" }).click();
  await expect(shownText(page, "Schedule saved.")).toBeVisible();

  // The member answers where their next meeting stands first.
  const theirs = await browser.newPage();
  await openAs(theirs, member);
  await theirs.getByRole("tab", { name: /Clubs, 1/ }).click();
  await theirs.getByRole("button", { name: "Going" }).click();
  await expect(theirs.getByRole("tab", { name: "Clubs", exact: true })).toBeVisible();
  await page.reload();
  await expect(shownText(page, /^1 going/)).toBeVisible();
});
