import { addReader, befriend, type Reader, sql } from "../../local/testing/readers";
import { addWork, insert } from "./rows";

describe("what belongs to one reader", () => {
  let owner: Reader;
  let stranger: Reader;

  beforeAll(async () => {
    const [friend, ...readers] = await Promise.all([addReader(), addReader(), addReader()]);
    [owner, stranger] = readers;
    const work_id = (await addWork()).id;
    const ofBook = { user_id: owner.id, work_id };
    const cover = await insert("covers", { work_id });
    const read = await insert("readings", ofBook);
    const review = await insert("reviews", { user_id: friend.id, work_id, stars: 4 });

    await insert("user_books", { ...ofBook, status: "reading" });
    await insert("progress_updates", { reading_id: read.id, recorded_on: "2024-05-01", page: 9 });
    await insert("owned_copies", ofBook);
    await insert("wishlist_items", ofBook);
    await insert("book_favorites", ofBook);
    await insert("favorite_books", { ...ofBook, position: 1 });
    await insert("work_cover_choices", { ...ofBook, cover_id: cover.id });
    await insert("reading_goals", { user_id: owner.id, year: 2024, books_target: 12 });
    await insert("reviews", { ...ofBook, stars: 5 });
    await insert("review_likes", { review_id: review.id, user_id: owner.id });
    await insert("book_notes", { ...ofBook, kind: "note", body: "Hm.", audience: "everyone" });
    await insert("friendships", { requester_id: friend.id, addressee_id: owner.id });
    await insert("follows", { follower_id: owner.id, followed_id: friend.id });
    await insert("blocks", { blocker_id: owner.id, blocked_id: (await addReader()).id });
    await insert("app_admins", { user_id: owner.id });
  });

  test.each([
    ["user_books", "user_id", { status: "finished" }],
    ["readings", "user_id", { started_on: "2024-05-01" }],
    ["progress_updates", "reading_id", { page: 10 }],
    ["owned_copies", "user_id", { notes: "Mine" }],
    ["wishlist_items", "user_id", { wants_to_own: true }],
    ["book_favorites", "user_id", { user_id: null }],
    ["favorite_books", "user_id", { position: 2 }],
    ["work_cover_choices", "user_id", { user_id: null }],
    ["reading_goals", "user_id", { books_target: 1 }],
    ["reviews", "user_id", { stars: 1 }],
    ["review_likes", "user_id", { user_id: null }],
    ["book_notes", "user_id", { body: "Ha!" }],
    ["friendships", "addressee_id", { status: "accepted" }],
    ["follows", "follower_id", { follower_id: null }],
    ["blocks", "blocker_id", { blocker_id: null }],
    ["app_admins", "user_id", { user_id: null }],
  ])("%s: a stranger sees nothing and changes nothing", async (table, key, change) => {
    const rows = () => owner.client.from(table).select().not(key, "is", null);
    const { data: before } = await rows();
    expect(before).not.toEqual([]);

    const strangers = stranger.client.from(table);
    expect((await strangers.select()).data).toEqual([]);
    await strangers.update(change).not(key, "is", null);
    await strangers.delete().not(key, "is", null);
    expect((await rows()).data).toEqual(before);
  });
});

test("nobody writes in another reader's name", async () => {
  const [owner, stranger] = await Promise.all([addReader(), addReader()]);
  const ofOwner = { user_id: owner.id, work_id: (await addWork()).id };
  const cases = [
    ["owned_copies", ofOwner],
    ["wishlist_items", ofOwner],
    ["book_favorites", ofOwner],
    ["reviews", { ...ofOwner, stars: 1 }],
    ["reading_goals", { user_id: owner.id, year: 2024, books_target: 1 }],
    ["friendships", { requester_id: owner.id, addressee_id: stranger.id }],
    ["follows", { follower_id: owner.id, followed_id: stranger.id }],
    ["blocks", { blocker_id: owner.id, blocked_id: stranger.id }],
    ["app_admins", { user_id: stranger.id }],
  ] as const;
  for (const [table, row] of cases) {
    const { error } = await stranger.client.from(table).insert(row);
    expect([table, error?.code]).toEqual([table, "42501"]);
  }
});

test("reviews and the showcase are seen by the audience that their owner chose", async () => {
  const [owner, friend, follower, stranger, blocked] = await addReaders();
  await befriend(owner, friend);
  await insert("follows", { follower_id: follower.id, followed_id: owner.id });
  await insert("blocks", { blocker_id: owner.id, blocked_id: blocked.id });
  const ofBook = { user_id: owner.id, work_id: (await addWork()).id };
  await insert("reviews", { ...ofBook, stars: 5 });
  await insert("favorite_books", { ...ofBook, position: 1 });

  for (const [audience, seen] of [
    ["only_me", [true, false, false, false, false]],
    ["friends", [true, true, false, false, false]],
    ["friends_and_followers", [true, true, true, false, false]],
    ["everyone", [true, true, true, true, false]],
  ]) {
    const choice = { review_visibility: audience, finished_visibility: audience };
    await owner.client.from("profiles").update(choice).eq("id", owner.id);
    for (const table of ["reviews", "favorite_books"]) {
      const replies = await Promise.all(
        [owner, friend, follower, stranger, blocked].map((reader) =>
          reader.client.from(table).select().eq("user_id", owner.id),
        ),
      );
      expect(replies.map(({ data }) => data?.length === 1)).toEqual(seen);
    }
  }
});

test("a book that waits for review is its sender's, with all that hangs on it", async () => {
  const [sender, other, admin] = await Promise.all([
    addReader(),
    addReader(),
    addReader({ isAdmin: true }),
  ]);
  const work = await addWork({ source: "user", status: "pending", submitted_by: sender.id });
  const author = await insert("authors", { name: "Ada" });
  await insert("work_authors", { work_id: work.id, author_id: author.id, position: 1 });
  await insert("covers", { work_id: work.id });
  await insert("editions", { work_id: work.id, source: "user", submitted_by: sender.id });
  const countFor = async ({ client }: Reader) => {
    const children = ["work_authors", "covers", "editions"].map((table) =>
      client.from(table).select().eq("work_id", work.id),
    );
    const replies = await Promise.all([
      client.from("works").select().eq("id", work.id),
      ...children,
    ]);
    return replies.map(({ data }) => data?.length);
  };

  expect(await countFor(sender)).toEqual([1, 1, 1, 1]);
  expect(await countFor(admin)).toEqual([1, 1, 1, 1]);
  expect(await countFor(other)).toEqual([0, 0, 0, 0]);
});

test("a block hides the reader who set it, and ends what joined the two", async () => {
  const [ada, ben] = await Promise.all([addReader(), addReader()]);
  await befriend(ada, ben);
  await insert("follows", { follower_id: ben.id, followed_id: ada.id });
  await ada.client.from("blocks").insert({ blocker_id: ada.id, blocked_id: ben.id });

  const profilesSeenBy = async (reader: Reader, person: Reader) =>
    (await reader.client.from("profiles").select("id").eq("id", person.id)).data?.length;
  expect(await profilesSeenBy(ben, ada)).toBe(0);
  expect(await profilesSeenBy(ada, ben)).toBe(1);
  expect((await ada.client.from("friendships").select()).data).toEqual([]);
  expect((await ada.client.from("follows").select()).data).toEqual([]);
});

test("a write that can't be is refused with a sentence or a code for the app", async () => {
  const [ada, ben, shy] = await addReaders();
  await insert("blocks", { blocker_id: shy.id, blocked_id: ada.id });
  await insert("friendships", { requester_id: ben.id, addressee_id: ada.id });
  await ben.client.from("profiles").update({ allow_followers: false }).eq("id", ben.id);
  const work = await addWork();
  const ofBook = { user_id: ada.id, work_id: work.id };
  const edition = await insert("editions", { work_id: (await addWork()).id, source: "user" });
  const cover = await insert("covers", { work_id: work.id, status: "pending" });
  const stopped = await insert("readings", { ...ofBook, stopped_on: "2024-05-01" });
  const finished = await insert("readings", {
    ...ofBook,
    finished_on: "2024-04-17",
    finished_on_precision: "month",
  });
  const review = await insert("reviews", { ...ofBook, stars: 5 });
  const hidden = await insert("book_notes", {
    ...ofBook,
    kind: "note",
    body: "Hm.",
    taken_down_at: new Date(),
  });

  const { client } = ada;
  const changeRead = (read: { id: string }, change: object) =>
    client.from("readings").update(change).eq("id", read.id);
  const ask = (person: Reader) =>
    client.from("friendships").insert({ requester_id: ada.id, addressee_id: person.id });
  const follow = (person: Reader) =>
    client.from("follows").insert({ follower_id: ada.id, followed_id: person.id });
  const cases = [
    [ask(shy), "This reader isn't available."],
    [ask(ben), "You're friends already, or a request is waiting."],
    [follow(shy), "This reader can't be followed."],
    [follow(ben), "This reader can't be followed."],
    [changeRead(stopped, { stopped_on: null }), "Choose the day you stopped reading."],
    [
      changeRead(finished, { started_on: "2024-05-01" }),
      "The end date can't be before the start date.",
    ],
    [changeRead(finished, { started_on: "2024-04-30" }), undefined],
    [
      client.from("owned_copies").insert({ ...ofBook, edition_id: edition.id }),
      "That edition belongs to another book.",
    ],
    [
      client.from("work_cover_choices").insert({ ...ofBook, cover_id: cover.id }),
      "That cover isn't available for this book.",
    ],
    [client.from("review_likes").insert({ review_id: review.id }), "You can't like this review."],
    [
      client
        .from("book_notes")
        .insert({ work_id: work.id, kind: "word", word: "moor", audience: "friends" }),
      "book_notes_words_stay_private",
    ],
    [
      client.from("book_notes").update({ audience: "friends" }).eq("id", hidden.id),
      "book_notes_taken_down_stay_private",
    ],
  ] as const;
  for (const [write, refusal] of cases) expect((await write).error?.message).toBe(refusal);
});

test("the open read takes the status with it when its reader deletes it", async () => {
  const reader = await addReader();
  const work = await addWork();
  const statusAfterDeleting = async () => {
    await sql("select private.set_status($1, $2, 'reading', '2024-05-01')", [reader.id, work.id]);
    await reader.client.from("readings").delete().is("finished_on", null);
    return (await reader.client.from("user_books").select("status")).data;
  };

  expect(await statusAfterDeleting()).toEqual([{ status: "not_started" }]);
  await insert("readings", { user_id: reader.id, work_id: work.id, finished_on: "2024-04-01" });
  expect(await statusAfterDeleting()).toEqual([{ status: "finished" }]);
});

function addReaders(): Promise<[Reader, Reader, Reader, Reader, Reader]> {
  return Promise.all([addReader(), addReader(), addReader(), addReader(), addReader()]);
}
