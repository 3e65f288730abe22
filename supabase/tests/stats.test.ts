import { addReader, befriend, type Reader, sql } from "../../local/testing/readers";
import { addWork, insert, type Row } from "./rows";

const TODAY = "2025-06-18"; // a Wednesday

type Stats = Record<string, unknown>;

async function call<Data = Stats | null>(
  viewer: Reader,
  name: string,
  args: Record<string, unknown> = {},
) {
  const { data, error } = await viewer.client.rpc(name, args);
  if (error) throw new Error(error.message);
  return data as Data;
}

const readYear = (viewer: Reader, of?: Reader, year?: number) =>
  call(viewer, "get_reading_stats", { p_user_id: of?.id, p_year: year, p_today: TODAY });

const readBooks = (viewer: Reader, of?: Reader, year?: number) =>
  call<Stats[]>(viewer, "get_year_books", { p_user_id: of?.id, p_year: year, p_today: TODAY });

/** One read of the reader's; the columns say how it ended. */
async function addRead(reader: Reader, work: Row, read: Record<string, unknown>): Promise<Row> {
  return insert("readings", { user_id: reader.id, work_id: work.id, ...read });
}

async function addBookBy(author: string, work: Record<string, unknown>): Promise<Row> {
  const [{ id: authorId }, added] = [
    await insert("authors", { name: author }),
    await addWork(work),
  ];
  await insert("work_authors", { work_id: added.id, author_id: authorId, position: 1 });
  return added;
}

const setAreas = (reader: Reader, finished: string, activity: string, goal = "everything") =>
  sql(
    `update public.profiles
     set finished_visibility = $2, activity_visibility = $3, goal_display = $4 where id = $1`,
    [reader.id, finished, activity, goal],
  );

test("a year counts what ended in it, as precisely as that is known", async () => {
  const ada = await addReader();
  const emma = await addBookBy("Jane Austen", { title: "Emma", first_published_year: 1815 });
  const persuasion = await addBookBy("jane austen ", { title: "Persuasion" });
  const dune = await addBookBy("Frank Herbert", { title: "Dune", first_published_year: 1965 });
  const momo = await addWork({ title: "Momo" });
  await insert("work_genres", { work_id: emma.id, genre_slug: "romance" });
  await insert("work_genres", { work_id: dune.id, genre_slug: "science_fiction" });
  // Pages come from the read, the owned edition or the usual length, in this order.
  await insert("editions", {
    work_id: dune.id,
    source: "user",
    status: "verified",
    page_count: 600,
  });
  await insert("owned_copies", { user_id: ada.id, work_id: persuasion.id, page_count: 250 });

  await addRead(ada, emma, { is_finished_undated: true });
  const days = { started_on: "2025-01-10", finished_on: "2025-01-19" };
  await addRead(ada, emma, { ...days, total_pages: 400 });
  await addRead(ada, persuasion, { finished_on: "2025-03-09", finished_on_precision: "month" });
  await addRead(ada, dune, { finished_on: "2025-05-05", finished_on_precision: "year" });
  await addRead(ada, momo, { finished_on: "2024-12-31", started_on: "2024-12-31" });
  await addRead(ada, momo, { started_on: "2025-02-01", stopped_on: "2025-02-02" });
  // What was given up isn't read yet: neither the book nor its author.
  await addRead(ada, dune, { started_on: "2024-02-01", stopped_on: "2024-02-02" });
  await addRead(ada, dune, { started_on: "2025-06-01" });

  const year = await readYear(ada);
  expect(year).toMatchObject({
    year: 2025,
    isMe: true,
    booksFinished: 3,
    rereads: 1,
    booksStopped: 1,
    pagesRead: 1250,
    booksWithoutPages: 0,
    medianDaysToFinish: 9,
    booksWithoutMonth: 1,
    longest: { title: "Dune", pages: 600 },
    shortest: { title: "Persuasion", pages: 250 },
    oldest: { title: "Emma", year: 1815 },
    topGenres: [
      { slug: "romance", books: 1 },
      { slug: "science_fiction", books: 1 },
    ],
    topAuthors: [
      { name: "Jane Austen", books: 2 },
      { name: "Frank Herbert", books: 1 },
    ],
    // Emma was read before, at a time that nobody remembers.
    newAuthors: 1,
    years: [2025, 2024],
  });
  const months = year?.months as { books: number; pages: number }[];
  expect(months.map(({ books, pages }) => `${books} ${pages}`)).toEqual(
    Array.from({ length: 12 }, (_, month) => ["1 400", "0 0", "1 250"][month] ?? "0 0"),
  );

  const books = await readBooks(ada);
  expect(
    books.map((book) => [book.title, book.pages, book.is_reread, book.is_first_by_author]),
  ).toEqual([
    ["Persuasion", 250, false, false],
    ["Momo", null, false, false],
    ["Emma", 400, true, false],
    ["Dune", 600, false, true],
  ]);
  expect(await readYear(ada, undefined, 2024)).toMatchObject({
    booksFinished: 1,
    medianDaysToFinish: 1,
  });
  expect(await call(ada, "get_lifetime_stats")).toMatchObject({
    booksFinished: 5,
    booksWithoutDate: 1,
    rereads: 1,
    booksStopped: 2,
    firstYear: 2024,
    topAuthors: [{ name: "Jane Austen", books: 2 }, { books: 1 }],
  });

  // Without a start nobody knows how long it took.
  await addRead(ada, momo, { finished_on: "2023-03-01" });
  expect(await readYear(ada, undefined, 2023)).toMatchObject({ medianDaysToFinish: null });
});

test("a reader without books has an empty year, and no year is out of reach", async () => {
  const nell = await addReader();
  const empty = {
    booksFinished: 0,
    pagesRead: 0,
    medianDaysToFinish: null,
    longest: null,
    years: [],
  };
  expect(await readYear(nell)).toMatchObject({
    ...empty,
    weeklyStreak: 0,
    goal: null,
    topGenres: [],
  });
  expect(await readYear(nell, undefined, 1)).toMatchObject({ year: 1 });
  await expect(readYear(nell, undefined, 20250)).rejects.toThrow("Choose another year.");
  expect(await call(nell, "get_lifetime_stats")).toMatchObject({
    booksFinished: 0,
    firstYear: null,
  });
});

test("habits follow the days on which progress was logged", async () => {
  const ada = await addReader();
  const [paper, audio] = [await addWork(), await addWork()];
  const read = await addRead(ada, paper, { total_pages: 500 });
  const heard = await addRead(ada, audio, { total_minutes: 600 });
  const log = (reading: Row, day: string, progress: Record<string, unknown>) =>
    insert("progress_updates", { reading_id: reading.id, recorded_on: day, ...progress });
  await log(read, "2024-12-30", { page: 100 });
  await log(read, "2025-06-02", { page: 450 }); // mistyped, and put right the next day
  await log(read, "2025-06-03", { page: 145 });
  await log(read, "2025-06-09", { percent: 40 });
  // A week without reading, and the present one, which may still bring some.
  await log(heard, "2025-05-20", { minutes: 30 });
  await log(heard, "2025-06-09", { percent: 50 });

  expect(await readYear(ada)).toMatchObject({
    readingDays: 4,
    pagesPerReadingDay: 25,
    minutesListened: 300,
    weeklyStreak: 2,
    recentWeeks: [false, false, false, true, false, true, true, false],
  });

  // Read and listened to in turn: from 40 to 60 % is a fifth of the time, and then of the pages.
  const both = await addRead(ada, await addWork(), { total_pages: 500, total_minutes: 600 });
  await log(both, "2025-06-09", { page: 200 });
  await log(both, "2025-06-09", { minutes: 360 });
  await log(both, "2025-06-09", { page: 400 });
  expect(await readYear(ada)).toMatchObject({ pagesPerReadingDay: 100, minutesListened: 420 });

  await addRead(ada, await addWork(), { finished_on: "2025-06-16" });
  expect(await readYear(ada)).toMatchObject({ weeklyStreak: 3 });
  const nextMonth = { p_today: "2025-07-20" };
  expect(await call(ada, "get_reading_stats", nextMonth)).toMatchObject({ weeklyStreak: 0 });
});

describe("privacy", () => {
  async function addPeople() {
    const [ada, friend, stranger, blocked] = [
      await addReader(),
      await addReader(),
      await addReader(),
      await addReader(),
    ];
    await befriend(ada, friend);
    await insert("blocks", { blocker_id: ada.id, blocked_id: blocked.id });
    const emma = await addWork({ title: "Emma" });
    await addRead(ada, emma, { finished_on: "2025-06-16" });
    await insert("reviews", { user_id: ada.id, work_id: emma.id, stars: 4 });
    await insert("reading_goals", { user_id: ada.id, year: 2025, books_target: 12 });
    return { ada, friend, stranger, blocked };
  }

  test("finished books decide who sees anything", async () => {
    const { ada, ...others } = await addPeople();
    const whoSees = async () => {
      const seen: string[] = [];
      for (const [name, viewer] of Object.entries(others)) {
        const ofAda = { p_user_id: ada.id, p_year: 2025 };
        const replies = [
          await readYear(viewer, ada),
          await call(viewer, "get_reading_together", ofAda),
          await call(viewer, "get_lifetime_stats", { p_user_id: ada.id }),
          (await readBooks(viewer, ada))[0] ?? null,
        ];
        // All of it or none.
        expect(new Set(replies.map((reply) => reply === null)).size).toBe(1);
        if (replies[0]) seen.push(name);
      }
      return seen;
    };

    await setAreas(ada, "friends", "friends");
    expect(await whoSees()).toEqual(["friend"]);
    await setAreas(ada, "everyone", "only_me");
    expect(await whoSees()).toEqual(["friend", "stranger"]);
    await setAreas(ada, "only_me", "everyone");
    expect(await whoSees()).toEqual([]);
    expect(await readYear(ada)).toMatchObject({ booksFinished: 1, goal: 12, weeklyStreak: 1 });
  });

  test.each([
    { activity: "friends", display: "everything", shows: { goal: 12, weeklyStreak: 1 } },
    { activity: "friends", display: "count_only", shows: { goal: 12 } },
    { activity: "friends", display: "hidden", shows: {} },
    { activity: "only_me", display: "everything", shows: {} },
  ])("activity for $activity and $display for the goal", async ({ activity, display, shows }) => {
    const { ada, friend, stranger } = await addPeople();
    await setAreas(ada, "everyone", activity, display);
    const pick = (stats: Stats | null) =>
      Object.fromEntries(
        ["goal", "weeklyStreak"].flatMap((key) =>
          stats && key in stats ? [[key, stats[key]]] : [],
        ),
      );
    const seen = await readYear(friend, ada);
    expect(pick(seen)).toEqual(shows);
    expect(seen && "recentWeeks" in seen).toBe("weeklyStreak" in shows);
    expect(pick(await readYear(stranger, ada))).toEqual({});
    expect(pick(await readYear(ada))).toEqual({ goal: 12, weeklyStreak: 1 });
  });

  test("stars need the reviews, and a book that isn't public is counted but not named", async () => {
    const { ada, stranger } = await addPeople();
    await setAreas(ada, "everyone", "everyone");
    const draft = { title: "Secret", status: "pending", source: "user", submitted_by: ada.id };
    const secret = await addBookBy("Nobody Else", { ...draft, first_published_year: 1500 });
    await addRead(ada, secret, { finished_on: "2025-06-17", total_pages: 9000 });

    expect(await readBooks(ada)).toMatchObject([{ title: "Secret" }, { title: "Emma", stars: 4 }]);
    expect(await readBooks(stranger, ada)).toMatchObject([{ title: "Emma", stars: null }]);
    const seen = [
      await readYear(stranger, ada),
      await call(stranger, "get_lifetime_stats", { p_user_id: ada.id }),
    ];
    expect(seen[0]).toMatchObject({ booksFinished: 2, pagesRead: 9000 });
    expect(JSON.stringify(seen)).not.toMatch(/Secret|Nobody Else/);
  });
});

test("reading together tells the reader alone with whom", async () => {
  const [ada, ben, clara, blocked] = [
    await addReader(),
    await addReader({ displayName: "Ben" }),
    await addReader(),
    await addReader(),
  ];
  await setAreas(ada, "everyone", "everyone");
  await insert("blocks", { blocker_id: blocked.id, blocked_id: ada.id });
  const [emma, dune] = [await addWork(), await addWork()];
  const share = async (work: Row, began: string, ...people: Reader[]) => {
    const read = await insert("shared_reads", { work_id: work.id, created_at: began });
    for (const { id } of people) {
      await sql(
        `insert into private.shared_read_members (shared_read_id, user_id, joined_at)
         values ($1, $2, $3)`,
        [read.id, id, began],
      );
    }
  };
  await share(emma, "2025-02-01", ada, ben, clara, blocked);
  await share(dune, "2025-03-01", ada, ben);
  await share(dune, "2026-01-01", ada, clara);
  await share(emma, "2025-02-01", ben, clara);
  await addRead(ada, emma, { finished_on: "2025-02-01" });
  await addRead(ada, dune, { finished_on: "2025-04-01" });
  // Who takes some weeks longer than the others has read with them all the same.
  await sql(
    "update shared_reads set created_at = '2024-11-01', ended_at = '2024-12-20' where work_id = $1",
    [emma.id],
  );

  const args = { p_year: 2025, p_today: TODAY };
  const mine = await call(ada, "get_reading_together", args);
  expect(mine).toMatchObject({ clubReads: 0, rafts: 2, otherReaders: 2 });
  expect(mine?.readers).toEqual([
    { id: ben.id, username: ben.username, displayName: "Ben", avatarPath: null },
    expect.objectContaining({ id: clara.id }),
  ]);
  expect(new Set(mine?.workIds as string[])).toEqual(new Set([emma.id, dune.id]));

  const seen = await call(ben, "get_reading_together", { ...args, p_user_id: ada.id });
  expect(seen).toEqual({ clubReads: 0, rafts: 2, otherReaders: 2, readers: null, workIds: null });
});
