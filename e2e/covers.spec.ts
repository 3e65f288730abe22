import { expect, type Page, test } from "@playwright/test";

import { sql } from "../local/testing/backend";
import { addReader } from "../local/testing/people";
import { openAs, shownText } from "./app";

async function takePhotos(page: Page): Promise<void> {
  for (const [index, kind] of ["front", "isbn", "copyright"].entries()) {
    const [chooser] = await Promise.all([
      page.waitForEvent("filechooser"),
      page.getByRole("button", { name: "Choose photo" }).first().click(),
    ]);
    await chooser.setFiles(`local/samplePhotos/park-${kind}.jpg`);
    await expect(page.getByRole("button", { name: "Replace photo" })).toHaveCount(index + 1);
  }
}

test("a reader leaves while photos of a cover are sent, comes back and finishes", async ({
  page,
}) => {
  const reader = await addReader();
  const [copy] = await sql<{ work_id: string }>(
    `insert into public.owned_copies (user_id, work_id, edition_id)
     select $1, works.id, editions.id from public.works join public.editions on work_id = works.id
     where works.title = 'Phantastes' and editions.status = 'verified' limit 1 returning work_id`,
    [reader.id],
  );
  await openAs(page, reader);
  const openCopies = async () => {
    await page.goto(`/book/${copy?.work_id}`);
    await page.getByRole("button", { name: /^Shelves/ }).click();
    await page.getByRole("button", { name: "Submit a new cover" }).click();
  };

  // The second photo never gets an answer.
  const uploads = /\/isbn-/;
  await page.route(uploads, () => undefined);
  await openCopies();
  await takePhotos(page);
  const upload = page.waitForRequest(uploads);
  await page.getByRole("button", { name: "Submit for review" }).click();
  await upload;
  page.once("dialog", (question) => void question.accept());
  await page.reload();

  await page.unroute(uploads);
  await openCopies();
  await expect(shownText(page, /^Some photos didn't arrive/)).toBeVisible();
  await page.getByRole("button", { name: "Try again" }).click();
  await takePhotos(page);
  await page.getByRole("button", { name: "Submit for review" }).click();
  await expect(shownText(page, "Awaiting review")).toBeVisible();
});
