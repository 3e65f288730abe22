/*
 * Takes one reader through a chain of edits while the backend answers slowly, going on to the next
 * press where it can without waiting for a save to end. The club, its questions, the owned copy
 * and this year's goal are put into the database first; then the page is opened, and only after
 * that are its requests slowed. What the reader chose is then checked on the page, or in the
 * database where the page alone would not tell. The parts share one reader, one page and one faked
 * clock, so their order matters.
 */
import { type BrowserContext, expect, test } from "@playwright/test";

import { sql } from "../local/testing/backend";
import { addReader, type Reader } from "../local/testing/people";
import { addClub, call, insert } from "../supabase/tests/rows";
import { openAs, shownText } from "./app";

/** As on a phone with a bad line: requests take their time to arrive, and their answers to come back. */
async function slowDown(context: BrowserContext): Promise<void> {
  const wait = () => new Promise((resolve) => setTimeout(resolve, 300));
  // The pattern takes paths with `/rest/v1/` or `/functions/v1/`; other requests keep their speed.
  // With a wait before and another after, a matched request takes at least 600 ms longer.
  await context.route(/\/(rest|functions)\/v1\//, async (route) => {
    try {
      await wait();
      // From here the server has done its work, but the page doesn't know it for another 300 ms.
      // Presses made in that gap are what the test is after.
      const response = await route.fetch();
      await wait();
      await route.fulfill({ response });
    } catch {
      // The page has been left meanwhile.
    }
  });
}

/** A club that reads the book in parts, with an announcement and a question about each of these parts. */
async function addClubRead(owner: Reader, workId: string, questions: string[]) {
  const { id: clubId } = await addClub({ owner });
  const written = { author_id: owner.id };
  await insert("club_announcements", { ...written, club_id: clubId, body: "Cake at six." });
  const book = await insert("club_books", { club_id: clubId, work_id: workId, status: "current" });
  // Two questions give sections that end at 20 and 40 percent.
  for (const [index, body] of questions.entries()) {
    const section = await insert("club_book_sections", {
      club_book_id: book.id,
      label_kind: "section",
      through_percent: 20 * (index + 1),
    });
    await insert("club_discussion_questions", {
      ...written,
      club_book_section_id: section.id,
      body,
    });
  }
  // Nothing here inserts the shared read or its conversation: the query expects both to exist once
  // the book is in the club, so it has to follow that insert.
  const [read] = await sql<{ id: string; chat: string }>(
    `select read.id, chat.id as chat from public.shared_reads read
     join public.conversations chat on chat.shared_read_id = read.id where club_book_id = $1`,
    [book.id],
  );
  await call(owner, "join_club_read", { p_shared_read_id: read?.id });
  // At 60 percent the reader is past both sections, so neither question lies ahead of them.
  await call(owner, "set_shared_read_position", { p_shared_read_id: read?.id, p_percent: 60 });
  return { clubId, chatId: read?.chat };
}

test("a reader who never waits keeps what they choose", async ({ page, context }) => {
  const reader = await addReader();
  const [work] = await sql<{ id: string }>("select id from public.works where title = 'Emma'");
  const workId = work?.id ?? "";
  const questions = ["Is Emma kind?", "Who wrote the letter?"];
  const { clubId, chatId } = await addClubRead(reader, workId, questions);
  await insert("owned_copies", { user_id: reader.id, work_id: workId });
  const thisYear = new Date().getFullYear();
  await sql("insert into public.reading_goals values ($1, $2, 20)", [reader.id, thisYear]);

  // The page's clock starts ten minutes back, so the fast-forward below brings it to about the
  // real time and not ahead of the server. It is installed before the page opens, for the timer to
  // run on it.
  await page.clock.install({ time: Date.now() - 10 * 60_000 });
  await openAs(page, reader);
  // Slowed only now, so signing in and the first page load run at full speed.
  await slowDown(context);
  const button = (name: string | RegExp) => page.getByRole("button", { name, exact: true });

  // A place in percent, while the time that it took is being saved.
  await page.goto(`/book/${workId}`);
  await button("Start reading").click();
  await button("Start timer").click();
  await page.clock.fastForward("10:00");
  await button("Stop").click();
  await page.getByRole("radio", { name: "Percent" }).click();
  await page.getByLabel("Percent read").fill("45");
  await expect(shownText(page, /^10 min.* on this read$/)).toBeVisible();
  await button("Save progress").click();
  await expect(shownText(page, "45% read")).toBeVisible();

  // A copy's version, and then its cover.
  await button(/^Shelves/).click();
  await button("Edit").click();
  await button("Choose your version").click();
  const versions = page.getByRole("radiogroup", { name: "Which version do you have?" });
  // Press and check are repeated together, as waiting longer would not make up for a lost press.
  // The 500 ms keep a failed try short.
  await expect(async () => {
    // The first press may pass for the second half of a double tap.
    await versions.getByRole("radio").first().click();
    await expect(versions).toBeHidden({ timeout: 500 });
  }).toPass();
  await button("Save changes").click();
  // Opened again at once, while the version may still be on its way. The row read below must hold
  // both choices, so the second save may not undo the first.
  await button("Edit").click();
  await page.getByRole("radio", { name: "No cover" }).click();
  await button("Save changes").click();
  // The query below reads once and doesn't retry, so the form has to be gone first.
  await expect(button("Save changes")).toBeHidden();
  const copies = await sql(
    `select edition_id is not null as has_version, cover_selection from public.owned_copies
     where user_id = $1`,
    [reader.id],
  );
  expect(copies).toEqual([{ has_version: true, cover_selection: "none" }]);

  // An announcement, corrected twice.
  await page.goto(`/clubs/${clubId}`);
  const announcement = page.getByLabel("Announcement", { exact: true });
  // The second round expects the text that the first one wrote, so the form may not open with an
  // older one.
  for (const [before, after] of [
    ["Cake at six.", "Cake at eight."],
    ["Cake at eight.", "Tea at eight."],
  ] as const) {
    await button("Announcement options").click();
    await button("Edit").click();
    await expect(announcement).toHaveValue(before);
    await announcement.fill(after);
    await button("Save").click();
    await expect(announcement).toBeHidden();
  }

  // Two questions about a book, answered one after the other.
  await page.goto(`/chat/${chatId}`);
  for (const question of questions) {
    await button(/^2 discussion questions/).click();
    await button(`Answer "${question}"`).click();
    await page.getByRole("textbox").fill(`On "${question}"`);
    await button("Send").click();
  }
  // Ordered by message id, so the answers must also have arrived in the order they were sent. It
  // is polled because the loop doesn't wait for the last one.
  const readAnswers = () =>
    sql(
      `select question.body as question, messages.body as answer from public.messages
       join public.club_discussion_questions question on question.id = discussion_question_id
       where conversation_id = $1 order by messages.id`,
      [chatId],
    );
  await expect
    .poll(readAnswers)
    .toEqual(questions.map((question) => ({ question, answer: `On "${question}"` })));

  // Next year's goal, which is asked for in December.
  await page.clock.setSystemTime(new Date(thisYear, 11, 28, 12));
  await page.goto("/stats");
  await page.getByRole("radio", { name: String(thisYear + 1) }).click();
  await button(/^(Edit goal|Set a reading goal)$/).click();
  await page.getByLabel(`Books to read in ${thisYear + 1}`).fill("30");
  await button("Save goal").click();
  await expect(page.getByLabel(/^Books to read in/)).toBeHidden();
  // Next year's 30 must not have replaced the 20 set for this year at the start.
  await page.getByRole("radio", { name: String(thisYear), exact: true }).click();
  await expect(shownText(page, /of 20/)).toBeVisible();
});
