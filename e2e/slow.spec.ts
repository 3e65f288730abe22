import { type BrowserContext, expect, test } from "@playwright/test";

import { sql } from "../local/testing/backend";
import { addReader, type Reader } from "../local/testing/people";
import { openAs, shownText } from "./app";

/** As on a phone with a bad line: requests take half a second to arrive, and their answers as long to come back. */
async function slowDown(context: BrowserContext): Promise<void> {
  const wait = () => new Promise((resolve) => setTimeout(resolve, 500));
  await context.route(/\/(rest|functions)\/v1\//, async (route) => {
    try {
      await wait();
      const response = await route.fetch();
      await wait();
      await route.fulfill({ response });
    } catch {
      // The page has been left meanwhile.
    }
  });
}

/** A club that reads Emma in parts, with an announcement and a question about each of the first parts. */
async function addClubRead(owner: Reader, workId: string, questions: string[]) {
  const [book] = await sql<{ id: string; club_id: string }>(
    `with club as (
       insert into public.clubs (name, visibility, is_listed, has_public_preview)
       values ('Porch Lights', 'private', false, false) returning id
     ), membership as (
       insert into public.club_members (club_id, user_id, role) select id, $1, 'owner' from club
     ), news as (
       insert into public.club_announcements (club_id, author_id, body)
       select id, $1, 'Cake at six.' from club
     )
     insert into public.club_books (club_id, work_id, status) select id, $2, 'current' from club
     returning id, club_id`,
    [owner.id, workId],
  );
  await sql(
    `with section as (
       insert into public.club_book_sections (club_book_id, label_kind, label_from, through_percent)
       select $1, 'part', part, part * 20 from generate_series(1, 5) part returning id, label_from
     )
     insert into public.club_discussion_questions (club_book_section_id, body, author_id)
     select section.id, question, $2 from section
     join unnest($3::text[]) with ordinality asked (question, part) on part = label_from`,
    [book?.id, owner.id, questions],
  );
  const [read] = await sql<{ id: string; chat: string }>(
    `select read.id, chat.id as chat from public.shared_reads read
     join public.conversations chat on chat.shared_read_id = read.id where club_book_id = $1`,
    [book?.id],
  );
  await owner.client.rpc("join_club_read", { p_shared_read_id: read?.id });
  await owner.client.rpc("set_shared_read_position", { p_shared_read_id: read?.id, p_percent: 60 });
  return { clubId: book?.club_id, chatId: read?.chat };
}

test("a reader who never waits keeps what they choose", async ({ page, context }) => {
  const reader = await addReader();
  const [work] = await sql<{ id: string }>("select id from public.works where title = 'Emma'");
  const workId = work?.id ?? "";
  const questions = ["Is Emma kind?", "Who wrote the letter?"];
  const { clubId, chatId } = await addClubRead(reader, workId, questions);
  await sql("insert into public.owned_copies (user_id, work_id) values ($1, $2)", [
    reader.id,
    workId,
  ]);
  const thisYear = new Date().getFullYear();
  await sql("insert into public.reading_goals values ($1, $2, 20)", [reader.id, thisYear]);

  await page.clock.install({ time: Date.now() - 10 * 60_000 });
  await openAs(page, reader);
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
  await expect(shownText(page, /^10 min.* today$/)).toBeVisible();
  await button("Save progress").click();
  await expect(shownText(page, "45% read")).toBeVisible();

  // A copy's version, and then its cover.
  await button(/^Shelves/).click();
  await button("Edit").click();
  await button("Choose your version").click();
  const versions = page.getByRole("radiogroup", { name: "Which version do you have?" });
  await versions.getByRole("radio").first().click();
  await button("Save changes").click();
  await button("Edit").click();
  await page.getByRole("radio", { name: "No cover" }).click();
  await button("Save changes").click();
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
  await page.getByRole("radio", { name: String(thisYear), exact: true }).click();
  await expect(shownText(page, /of 20/)).toBeVisible();
});
