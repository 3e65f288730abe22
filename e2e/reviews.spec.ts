import { expect, test } from "@playwright/test";

import { sql } from "../local/testing/backend";
import { addReader } from "../local/testing/people";
import { openAs, shownText } from "./app";

test("readers talk under a review, and its writer has the last word", async ({ page, browser }) => {
  const [ada, ben] = await Promise.all([addReader(), addReader()]);
  await sql("update public.profiles set review_visibility = 'everyone' where id = $1", [ada.id]);
  const [review] = await sql<{ id: string; work_id: string }>(
    `insert into public.reviews (user_id, work_id, stars, body, has_spoilers)
     select $1, id, 4, 'It was the butler.', true from public.works where title = 'Lord Jim'
     returning id, work_id`,
    [ada.id],
  );
  const address = `/book/${review?.work_id}/reviews?review=${review?.id}`;

  const benPage = await browser.newPage();
  await openAs(benPage, ben);
  await benPage.goto(address);
  const adasReview = `${ada.username}'s review`;
  await expect(shownText(benPage, "It was the butler.")).toBeHidden();
  await benPage.getByRole("button", { name: `Show: ${adasReview}` }).click();
  await expect(shownText(benPage, "It was the butler.")).toBeVisible();
  await benPage.getByRole("button", { name: `Like: ${adasReview}` }).click();

  await benPage.getByLabel("Your reply").fill("I gessed");
  await benPage.getByRole("button", { name: "Post reply" }).click();
  await benPage.getByRole("button", { name: `${ben.username}'s reply` }).click();
  await benPage.getByRole("button", { name: "Edit reply" }).click();
  await benPage.getByLabel("Your reply").fill("I guessed");
  await benPage.getByRole("button", { name: "Save reply" }).click();
  await expect(shownText(benPage, /edited/)).toBeVisible();

  await openAs(page, ada);
  await page.goto(address);
  await expect(shownText(page, "1 like")).toBeVisible();
  await expect(shownText(page, "I guessed")).toBeVisible();
  await page.getByRole("button", { name: `${ben.username}'s reply` }).click();
  await page.getByRole("button", { name: "Delete reply" }).click();
  await page.getByRole("button", { name: "Delete reply" }).click();
  await expect(shownText(page, "No replies yet.")).toBeVisible();

  await benPage.reload();
  await expect(benPage.getByRole("button", { name: `1 like: ${adasReview}` })).toBeVisible();
  await expect(shownText(benPage, "No replies yet.")).toBeVisible();
});
