import { expect, type Page, test } from "@playwright/test";

import { sql } from "../local/testing/backend";
import { addReader, type Reader } from "../local/testing/people";
import { openAs, shownText } from "./app";

const title = "The Diary of a Nobody";

test("a reader's page count, with its proof, becomes the catalog's", async ({ page }) => {
  const reader = await addReader();
  const copy = await addCopy(reader);
  await openAs(page, reader);
  await openCopies(page, copy.work_id);

  await page.getByRole("button", { name: "Edit", exact: true }).click();
  await page.getByLabel("Pages", { exact: true }).fill("444");
  await page.getByRole("button", { name: "Save changes" }).click();
  await page.getByRole("button", { name: "Suggest this to Quillmere" }).click();
  for (const photo of ["copyright", "front"]) {
    await choosePhoto(page, photo);
    await page.getByRole("button", { name: "Next" }).click();
  }
  await expect(page.getByText(/→ 444$/)).toBeVisible();
  await page.getByRole("button", { name: "Send for review" }).click();
  await page.getByRole("button", { name: "Done" }).click();

  await sql(
    `select private.review_correction(id, '{"page_count": "accepted"}')
     from private.catalog_corrections where user_id = $1`,
    [reader.id],
  );
  await page.reload();
  await expect(shownText(page, /444 pages/)).toBeVisible();
  await page.goto("/profile/catalog-updates");
  await expect(shownText(page, "Your suggestion was accepted")).toBeVisible();
  await page.getByRole("tab", { name: "Your suggestions" }).click();
  await expect(shownText(page, "Pages: accepted")).toBeVisible();
});

test("a reviewer approves one cover and rejects another, and their reader hears of both", async ({
  page,
  browser,
}) => {
  const reader = await addReader();
  const copy = await addCopy(reader);
  await addCopy(reader);
  await openAs(page, reader);
  await openCopies(page, copy.work_id);
  for (const count of [1, 2]) {
    await page.getByRole("button", { name: "Submit a new cover" }).first().click();
    for (const photo of ["front", "isbn", "copyright"]) await choosePhoto(page, photo);
    await page.getByRole("button", { name: "Submit for review" }).click();
    await expect(shownText(page, /Awaiting review/)).toHaveCount(count);
  }

  const reviewing = await browser.newPage();
  await openAs(reviewing, await addReader({ isAdmin: true }));
  await reviewing.goto("/profile/catalog-updates");
  await reviewing.getByRole("tab", { name: "Review queue" }).click();
  await reviewLast(reviewing);
  await reviewing.getByLabel("Rejection reason").fill("The photo is blurred.");
  await reviewing.getByRole("button", { name: "Reject submission" }).click();
  await expect(reviewing.getByLabel("Rejection reason")).toBeHidden();
  await reviewLast(reviewing);
  await reviewing.getByRole("button", { name: "Approve cover" }).click();
  await expect(reviewing.getByRole("button", { name: "Approve cover" })).toBeHidden();

  await page.goto("/profile/catalog-updates");
  await expect(shownText(page, "The photo is blurred.")).toBeVisible();
  await expect(shownText(page, /^Approved$/)).toBeVisible();
});

/** Of an edition that has been reviewed. */
async function addCopy(reader: Reader): Promise<{ work_id: string }> {
  const [copy] = await sql<{ work_id: string }>(
    `insert into public.owned_copies (user_id, work_id, edition_id)
     select $1, works.id, editions.id from public.works join public.editions on work_id = works.id
     where works.title = $2 and editions.status = 'verified' and page_count is not null
     order by editions.id limit 1 returning work_id`,
    [reader.id, title],
  );
  if (!copy) throw new Error("The sample book has no such edition.");
  return copy;
}

async function openCopies(page: Page, workId: string): Promise<void> {
  await page.goto(`/book/${workId}`);
  await page.getByRole("button", { name: /^Shelves/ }).click();
}

async function choosePhoto(page: Page, name: string): Promise<void> {
  const button = page.getByRole("button", { name: "Choose photo" }).first();
  const replacements = page.getByRole("button", { name: "Replace photo" });
  const count = await replacements.count();
  const [chooser] = await Promise.all([page.waitForEvent("filechooser"), button.click()]);
  await chooser.setFiles(`local/samplePhotos/park-${name}.jpg`);
  await expect(replacements).toHaveCount(count + 1);
}

/** The newest of this book is at the end; other journeys put covers of other books into the queue. */
async function reviewLast(page: Page): Promise<void> {
  const evidence = page.getByRole("button", { name: "Review evidence" });
  const cards = page.locator("div").filter({ hasText: title }).filter({ has: evidence });
  await cards.last().getByRole("button", { name: "Review evidence" }).click();
}
