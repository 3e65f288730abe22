/*
 * Runs the notes, the shared notes and the dictionary lookup against a database, as one signed-in
 * reader after another. `signInAs` decides for whom the calls that follow act, so sign-ins and
 * calls have to stay in order. What the app's own functions don't do here, such as taking a note
 * down or using up a limit, is written straight into the tables with `insert` and `sql`.
 */
import {
  addReader,
  befriend,
  type Reader,
  setFunctionSettings,
  signInAs,
  sql,
  startAfresh,
} from "../../local/testing/readers";
import { addWork, insert } from "../../supabase/tests/rows";
import { keyOfQuery, lookups, lookUpWord, toDictionaryQuery } from "./dictionary/lookUp";
import { makeNoteDraft, type NoteDraft, parseNoteDraft } from "./noteRules";
import {
  addBookNote,
  deleteBookNote,
  getBookNotes,
  getMyNote,
  getMyNotes,
  getNoteBooks,
  updateBookNote,
} from "./notes";
import { getBookSharedNotes } from "./sharedNotes";

// Once for the whole run, not between tests: rows stay, and the tests of notes keep apart by
// making their own readers and books.
beforeAll(startAfresh);

/**
 * Goes through the real parser, so what is sent has the shape that the editor's drafts get, with
 * null for fields left blank.
 */
const fieldsOf = (draft: Partial<NoteDraft>) =>
  parseNoteDraft({ ...makeNoteDraft(null), ...draft }, "en");
const newId = () => crypto.randomUUID();

describe("the reader's own notes", () => {
  test("are added once, however often they are sent, as they were typed last", async () => {
    const reader = await addReader();
    const work = await addWork();
    await signInAs(reader);
    const read = await insert("readings", { user_id: reader.id, work_id: work.id });
    const id = newId();

    const first = await addBookNote(id, work.id, fieldsOf({ text: "Hm", pageText: "12" }), read.id);
    expect(first).toMatchObject({ id, body: "Hm", page: 12, readingId: read.id, workId: work.id });
    const quote = fieldsOf({ kind: "quote", quote: "To be", audience: "friends" });
    // The same id again, now as another kind: the insert meets the existing row, and `addBookNote`
    // updates it instead.
    await addBookNote(id, work.id, quote, read.id);
    // A single entry with the id and time of the first try. Its body and page are gone because the
    // parser gives null for them, and null is sent where undefined would be left out.
    expect(await getBookNotes(work.id)).toMatchObject([
      { ...first, kind: "quote", body: null, quoteText: "To be", page: null, audience: "friends" },
    ]);

    // The read has been deleted on another device.
    const late = await addBookNote(newId(), work.id, fieldsOf({ text: "Late" }), newId());
    // The entry is saved all the same, just without its read.
    expect(late.readingId).toBeNull();
    expect((await getMyNotes()).map((note) => note.body ?? note.quoteText)).toEqual([
      "Late",
      "To be",
    ]);
    // The second id belongs to no book and mustn't keep the first from being found.
    expect((await getNoteBooks([work.id, newId()])).get(work.id)?.title).toBe("Emma");
  });

  test("are changed and deleted by nobody else", async () => {
    const [owner, stranger] = [await addReader(), await addReader()];
    const { id: workId } = await addWork();
    const id = newId();
    await signInAs(owner);
    await addBookNote(id, workId, fieldsOf({ text: "Mine" }), null);

    await signInAs(stranger);
    expect(await getMyNote(id)).toBeNull();
    // The update matches no row that the stranger may change, which is reported as a note that is
    // gone.
    await expect(updateBookNote(id, fieldsOf({ text: "Theirs" }))).rejects.toThrow(
      "This isn't in your notes any more.",
    );
    // A known id leads to an update when the writer repeats it, but it mustn't let somebody else
    // overwrite the entry.
    await expect(addBookNote(id, workId, fieldsOf({ text: "Theirs" }), null)).rejects.toThrow();
    // Resolves though nothing is deleted, so the proof is the owner's read below.
    await deleteBookNote(id);

    await signInAs(owner);
    expect(await getMyNote(id)).toMatchObject({ body: "Mine" });
    await deleteBookNote(id);
    expect(await getBookNotes(workId)).toEqual([]);
  });

  test("stay private after a report", async () => {
    await signInAs(await addReader());
    const { id: workId } = await addWork();
    const id = newId();
    await addBookNote(id, workId, fieldsOf({ text: "Rude" }), null);
    await sql("update public.book_notes set taken_down_at = now() where id = $1", [id]);
    // The refusal comes from the database, and `NOTE_ERRORS` turns its name into this sentence.
    await expect(
      updateBookNote(id, fieldsOf({ text: "Rude", audience: "friends" })),
    ).rejects.toThrow("This note was removed from sharing after a report, so it stays private.");
    // A draft's audience is "only_me" unless it says otherwise, so this edit is allowed, and the
    // note stays marked as taken down.
    expect(await updateBookNote(id, fieldsOf({ text: "Kind" }))).toMatchObject({
      body: "Kind",
      isTakenDown: true,
    });
  });
});

describe("shared notes", () => {
  test("show to those whom their writer chose", async () => {
    const [writer, friend, stranger, blocked] = await Promise.all([
      addReader({ displayName: "Ada Marlow" }),
      addReader(),
      addReader(),
      addReader(),
    ]);
    await befriend(writer, friend);
    await insert("blocks", { blocker_id: writer.id, blocked_id: blocked.id });
    const work = await addWork();
    const base = { user_id: writer.id, work_id: work.id };
    // The body repeats the audience, so the lists below show which notes got through. They are
    // inserted one by one because the later one is expected first.
    for (const audience of ["only_me", "friends", "everyone"]) {
      await insert("book_notes", { ...base, kind: "note", body: audience, audience });
    }
    await insert("book_notes", { ...base, kind: "word", word: "pug" });

    // Signs in before it reads, so the calls have to be awaited in turn: run side by side, they
    // would change each other's reader.
    const seenBy = async (reader: Reader) => {
      await signInAs(reader);
      const { items } = await getBookSharedNotes(work.id);
      return items.map((note) => [note.author.displayName, note.isFriend, note.body]);
    };
    expect(await seenBy(friend)).toEqual([
      ["Ada Marlow", true, "everyone"],
      ["Ada Marlow", true, "friends"],
    ]);
    expect(await seenBy(stranger)).toEqual([["Ada Marlow", false, "everyone"]]);
    expect(await seenBy(blocked)).toEqual([]);
    // Writers don't meet their own notes among the shared ones.
    expect(await seenBy(writer)).toEqual([]);
  });

  test("come ten at a time", async () => {
    const writer = await addReader();
    const work = await addWork();
    // Eleven notes are one more than a page holds, the smallest number that gives a second page.
    await sql(
      `insert into public.book_notes (user_id, work_id, kind, body, audience)
       select $1, $2, 'note', number, 'everyone' from generate_series(1, 11) number`,
      [writer.id, work.id],
    );
    await signInAs(await addReader());
    const first = await getBookSharedNotes(work.id);
    // The second argument is how many notes to skip, not a page number.
    const second = await getBookSharedNotes(work.id, 10);
    expect([first.items.length, first.hasMore]).toEqual([10, true]);
    expect([second.items.length, second.hasMore]).toEqual([1, false]);
    // Eleven different ids show that no note was repeated or lost between the pages.
    expect(new Set([...first.items, ...second.items].map(({ id }) => id)).size).toBe(11);
  });
});

describe("looking up a word", () => {
  beforeAll(async () => signInAs(await addReader()));
  // Runs after a failed test too, so an outage set up in one test can't reach the next.
  afterEach(() => setFunctionSettings({}));

  // Reads the answer from the store, as `lookUpWord` returns nothing.
  async function lookUp(word: string, language: "english" | "spanish" = "english") {
    const query = toDictionaryQuery(word, language);
    await lookUpWord(query);
    return lookups.get().get(keyOfQuery(query));
  }

  test("asks the dictionary of its language", async () => {
    // No headword, since the answer differs from what was typed in case and outer spaces alone.
    expect(await lookUp("  Voluminous ")).toEqual([
      { headword: null, partOfSpeech: "adjective", definition: "very large or very full" },
      { headword: null, partOfSpeech: "adjective", definition: "filling many pages" },
    ]);
    expect(await lookUp("ran")).toMatchObject([{ headword: "run" }, {}, {}]);
    expect(await lookUp("sueño", "spanish")).toMatchObject([{ definition: "dream" }, {}]);
    expect(await lookUp("colour")).toMatchObject([
      { definition: "chiefly British spelling of color" },
    ]);
    // Signs that mean something in an address have to stay part of the word. An empty list is an
    // answer, not a failure.
    expect(await lookUp("50% / a?b#c")).toEqual([]);

    await sql(
      `insert into private.japanese_entries (sequence, headword, reading, forms, is_common, senses)
       values (1, '読む', 'よむ', '{読む,よむ}', true, '[{"pos": ["v5m"], "glosses": ["to read"]}]')`,
    );
    // Japanese writing outweighs the chosen Spanish, and the inflected form leads back to the
    // entry's 読む.
    expect(await lookUp("読んでいた", "spanish")).toEqual([
      { headword: "読む (よむ)", partOfSpeech: "verb", definition: "to read" },
    ]);
  });

  test("says what a reader can do without an answer, and asks again the next time", async () => {
    const failed =
      "Couldn't look up definitions right now. Write your own below, or leave it blank.";
    const dictionary = `${process.env.EXPO_PUBLIC_SUPABASE_URL}/local/dictionary`;
    const outages: Record<string, string>[] = [
      { DICTIONARY_ENGLISH_KEY: "" },
      { DICTIONARY_URL: `${dictionary}/failing` },
      { DICTIONARY_URL: `${dictionary}/empty` },
    ];
    for (const settings of outages) {
      await setFunctionSettings(settings);
      // The same word each time: had a failure been stored, the next round would find an answer
      // and not throw.
      await expect(lookUp("whale")).rejects.toThrow(failed);
    }
    // In an address it would name another place, so nobody is asked.
    expect(await lookUp("..")).toEqual([]);
    await setFunctionSettings({});
    // Now the word is answered, so none of the three failures was kept.
    expect(await lookUp("whale")).toHaveLength(1);

    const limit = "You've used up dictionary lookups for now.";
    // The lookups above have already used up a limit of one.
    await setFunctionSettings({ DICTIONARY_DAILY_LIMIT: "1" });
    await expect(lookUp("quill")).rejects.toThrow(limit);
    await setFunctionSettings({});
    // Pairs each user with 200 rows, so the signed-in reader is among them without being named.
    await sql(
      `insert into private.rate_hits (action, subject)
       select 'look_up_word', id::text from auth.users, generate_series(1, 200)`,
    );
    // The settings are back to normal, so this refusal comes from the inserted rows. The word is
    // asked anew because the refusal above wasn't stored.
    await expect(lookUp("quill")).rejects.toThrow(limit);
  });
});
