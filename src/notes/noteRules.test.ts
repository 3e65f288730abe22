/*
 * Checks the rules for notes on plain objects: parsing a draft, cutting a message, searching, and
 * ordering notes by page or words by letter. `makeNote` supplies whole entries, so a test names
 * just the fields it is about. The expected messages and letters are English, as the tests pass
 * "en" where a locale is asked for.
 */
import type { WorkSummary } from "@/catalog/works";

import {
  type BookNote,
  getNoteMessageText,
  getNotesInPageOrder,
  getWordSections,
  makeNoteDraft,
  matchesNoteSearch,
  type NoteDraft,
  parseNoteDraft,
} from "./noteRules";
import { listNotes } from "./notesList";

/**
 * Shared by all tests here: a note made later has a higher id and a later `createdAt`, which the
 * page order falls back on.
 */
let count = 0;

function makeNote(values: Partial<BookNote> = {}): BookNote {
  count += 1;
  return {
    id: String(count),
    workId: "emma",
    kind: "note",
    body: null,
    quoteText: null,
    word: null,
    page: null,
    readingId: null,
    createdAt: `2026-01-01T10:00:${String(count).padStart(2, "0")}+00:00`,
    audience: "only_me",
    hasSpoilers: false,
    isTakenDown: false,
    ...values,
  };
}

const makeWord = (word: string) => makeNote({ kind: "word", word });

describe("a draft", () => {
  // One character but two UTF-16 units, so a limit that used `length` would refuse 5,000 owls as
  // 10,000.
  const owl = "🦉";
  // Starts from a draft that would be accepted as a note, so a refusal comes from what the row
  // changes.
  const parse = (draft: Partial<NoteDraft>) =>
    parseNoteDraft({ ...makeNoteDraft(null), text: "Fine", ...draft }, "en");

  test.each<[string, Partial<NoteDraft>]>([
    ["Write your note first.", { text: "  " }],
    ["Add the quote first.", { kind: "quote", quote: " " }],
    ["Add the word first.", { kind: "word" }],
    ["Keep this to 5,000 characters or fewer.", { text: owl.repeat(5001) }],
    ["Quotes can be up to 1,000 characters.", { kind: "quote", quote: owl.repeat(1001) }],
    ["A word can be up to 100 characters.", { kind: "word", word: owl.repeat(101) }],
    ...["0", "20001", "123456", "12a", "1 2", "١٢"].map(
      (pageText): [string, Partial<NoteDraft>] => ["Enter a page from 1 to 20,000.", { pageText }],
    ),
  ])("is refused with %j", (message, draft) => {
    expect(() => parse(draft)).toThrow(message);
  });

  test("is saved with the texts of its kind alone, shared as far as its kind can be", () => {
    const everything = {
      text: ` ${owl.repeat(5000)} `,
      quote: " To be ",
      word: " pug ",
      pageText: " 12 ",
      audience: "everyone",
      hasSpoilers: true,
    } as const;
    // Exactly the limit: the spaces around the text are trimmed before it is counted.
    const body = owl.repeat(5000);
    const shared = { audience: "everyone", hasSpoilers: true };
    expect(parse({ ...everything, kind: "note" })).toEqual({
      ...{ kind: "note", body, quoteText: null, word: null, page: 12, ...shared },
    });
    expect(parse({ ...everything, kind: "quote", text: " " })).toEqual({
      ...{ kind: "quote", body: null, quoteText: "To be", word: null, page: 12, ...shared },
    });
    // A word can't be shared, so "everyone" falls back to "only_me", and the spoiler mark goes
    // with it.
    expect(parse({ ...everything, kind: "word" })).toMatchObject({
      ...{ quoteText: null, word: "pug", audience: "only_me", hasSpoilers: false },
    });
    // The new draft's audience is "only_me", where a spoiler mark has no use and is dropped.
    expect(parse({ hasSpoilers: true })).toMatchObject({ page: null, hasSpoilers: false });
  });
});

test("a message is cut where its frame leaves no more room", () => {
  const quote = (text: string) => `“${text}”`;
  const say = (quoteText: string | null) =>
    getNoteMessageText(makeNote({ kind: "quote", quoteText }), quote, 10);
  // The two quotation marks leave 8 of the 10 characters: seven letters and the ellipsis.
  expect(say("abcdefghijkl")).toBe("“abcdefg…”");
  // The first seven characters end in a space, which is trimmed before the ellipsis, so the
  // message has 9 characters.
  expect(say("abcdef hijkl")).toBe("“abcdef…”");
  expect(say(" abcdefgh ")).toBe("“abcdefgh”");
  expect(say(null)).toBe("“”");
});

test("a search finds each word in the note or in its book, whatever the accents", () => {
  const book: WorkSummary = {
    workId: "lantern",
    title: "The Paper Lantern",
    authors: ["Zoë Quarles"],
    coverUrl: null,
  };
  const note = makeNote({ body: "Three cups at the Café" });
  const finds = (query: string) => matchesNoteSearch(note, book, query);
  expect(["cafe  ", "  ", "LANTERN zoe", "cups quarles"].every(finds)).toBe(true);
  // One matching word isn't enough, and "cupsat" doesn't match across the space in "cups at".
  expect(["tea", "cafe tea", "cupsat"].some(finds)).toBe(false);
  expect(matchesNoteSearch(note, undefined, "lantern")).toBe(false);
});

test("notes stand along the pages, with the reader's place after what they have read", () => {
  // Reversed, so the newest note comes first and the order in the array can't pass for the order
  // of creation.
  const notes = [51, null, 50, 10, null].map((page) => makeNote({ page })).reverse();
  const order = (page: number | null) =>
    getNotesInPageOrder(notes, page).map((item) =>
      item.type === "place" ? `at ${item.page}` : item.note.page,
    );
  // A note on the reader's own page counts as read, so the place follows page 50.
  expect(order(50)).toEqual([10, 50, "at 50", 51, null, null]);
  expect(order(5)).toEqual(["at 5", 10, 50, 51, null, null]);
  expect(order(null)).toEqual([10, 50, 51, null, null]);
  const unpaged = getNotesInPageOrder(notes, null).slice(3);
  // The unpaged notes go oldest first: `notes[3]` was made second and `notes[0]` fifth.
  expect(unpaged.map((item) => item.type === "note" && item.note)).toEqual([notes[3], notes[0]]);
});

test("words stand under their letters as in a glossary", () => {
  // "42" would sort before the letters, yet its section comes last. The accent of "éclair" is
  // folded away for its heading, and 9 precedes 10 because digits compare as numbers.
  const words = ["banana", "Apple", "éclair", "42", "chapter 10", "chapter 9", "猫"].map(makeWord);
  const sections = getWordSections([...words, makeNote({ body: "No word" })], "en");
  expect(sections.map(({ letter, words }) => [letter, ...words.map(({ word }) => word)])).toEqual([
    ["A", "Apple"],
    ["B", "banana"],
    ["C", "chapter 9", "chapter 10"],
    ["E", "éclair"],
    ["猫", "猫"],
    ["#", "42"],
  ]);
});

test("every row of the list has a key of its own, also when a letter comes twice", () => {
  const rows = listNotes(["aeon", "æon", "afar"].map(makeWord), "word", "en");
  // "aeon" and "æon" sort side by side but have different headings, so "afar" opens a second "A".
  // A key made of the letter alone would come twice.
  expect(rows.flatMap((row) => (row.type === "letter" ? row.letter : []))).toEqual(["A", "Æ", "A"]);
  expect(new Set(rows.map(({ key }) => key)).size).toBe(rows.length);
});
