import i18n from "@/backend/i18n";
import { compareText, countCharacters, foldText, matchesWords } from "@/backend/text";
import type { EnglishTexts } from "@/backend/texts";
import type { WorkSummary } from "@/catalog/works";

/** In the order in which they are offered and counted. */
export const NOTE_KINDS = ["note", "quote", "word"] as const;
export type NoteKind = (typeof NOTE_KINDS)[number];

export const NOTE_AUDIENCES = ["only_me", "friends", "everyone"] as const;
export type NoteAudience = (typeof NOTE_AUDIENCES)[number];

export const NOTE_TEXT_MAX_LENGTH = 5000;
export const QUOTE_MAX_LENGTH = 1000;
export const WORD_MAX_LENGTH = 100;
export const NOTE_PAGE_MAX = 20000;
export const NOTE_MESSAGE_MAX_LENGTH = 1000;

/** An entry of the reader's own journal about a book. */
export interface BookNote {
  id: string;
  workId: string;
  kind: NoteKind;
  /** The note itself, the thoughts on a quote or the meaning of a word. */
  body: string | null;
  quoteText: string | null;
  word: string | null;
  page: number | null;
  /** The read during which it was written. */
  readingId: string | null;
  createdAt: string;
  audience: NoteAudience;
  hasSpoilers: boolean;
  /** After a report. It stays in the journal, but can't be shared any more. */
  isTakenDown: boolean;
}

/** What the editor holds, as typed. Of another kind than its own it keeps the texts for later. */
export interface NoteDraft {
  kind: NoteKind;
  text: string;
  quote: string;
  word: string;
  pageText: string;
  audience: NoteAudience;
  hasSpoilers: boolean;
}

/** What is written of a draft. */
export type NoteFields = Pick<
  BookNote,
  "kind" | "body" | "quoteText" | "word" | "page" | "audience" | "hasSpoilers"
>;

/** Words stay in the reader's own list. */
export function canShareNote(kind: NoteKind): boolean {
  return kind !== "word";
}

/** A new entry, begun at this page. */
export function makeNoteDraft(page: number | null): NoteDraft {
  return {
    kind: "note",
    text: "",
    quote: "",
    word: "",
    pageText: page === null ? "" : String(page),
    audience: "only_me",
    hasSpoilers: false,
  };
}

export function toNoteDraft(note: BookNote): NoteDraft {
  return {
    kind: note.kind,
    text: note.body ?? "",
    quote: note.quoteText ?? "",
    word: note.word ?? "",
    pageText: note.page === null ? "" : String(note.page),
    audience: note.audience,
    hasSpoilers: note.hasSpoilers,
  };
}

type Problem = keyof typeof EnglishTexts.library.notes.errors;

/** What is saved of the draft. Throws what the reader has to mend first, in the reader's own numbers. */
export function parseNoteDraft(draft: NoteDraft, formatLocale: string): NoteFields {
  const { kind } = draft;
  const [text, quote, word] = [draft.text.trim(), draft.quote.trim(), draft.word.trim()];
  const refusal = (problem: Problem, max = 0) =>
    new Error(i18n.t(`library.notes.errors.${problem}`, { max: max.toLocaleString(formatLocale) }));

  if (kind === "note" && !text) throw refusal("textRequired");
  if (kind === "quote" && !quote) throw refusal("quoteRequired");
  if (kind === "word" && !word) throw refusal("wordRequired");
  if (countCharacters(text) > NOTE_TEXT_MAX_LENGTH) {
    throw refusal("textTooLong", NOTE_TEXT_MAX_LENGTH);
  }
  if (kind === "quote" && countCharacters(quote) > QUOTE_MAX_LENGTH) {
    throw refusal("quoteTooLong", QUOTE_MAX_LENGTH);
  }
  if (kind === "word" && countCharacters(word) > WORD_MAX_LENGTH) {
    throw refusal("wordTooLong", WORD_MAX_LENGTH);
  }
  const page = parsePage(draft.pageText.trim());
  if (page === undefined) throw refusal("invalidPage", NOTE_PAGE_MAX);

  const audience = canShareNote(kind) ? draft.audience : "only_me";
  return {
    kind,
    body: text || null,
    quoteText: kind === "quote" ? quote : null,
    word: kind === "word" ? word : null,
    page,
    audience,
    hasSpoilers: audience !== "only_me" && draft.hasSpoilers,
  };
}

/** Those of the fields that the changes are about: the rest may be newer by now, from another device. */
export function pickTouched(fields: NoteFields, changes: Partial<NoteDraft>): Partial<NoteFields> {
  const { body, quoteText, word, page, audience, hasSpoilers } = fields;
  return {
    ...("text" in changes && { body }),
    ...("quote" in changes && { quoteText }),
    ...("word" in changes && { word }),
    ...("pageText" in changes && { page }),
    // Whether there are spoilers depends on whether anybody else can read them.
    ...("audience" in changes && { audience, hasSpoilers }),
    ...("hasSpoilers" in changes && { hasSpoilers }),
  };
}

/** Null without a page, undefined for what is none. */
function parsePage(text: string): number | null | undefined {
  if (text === "") return null;
  const page = /^[0-9]{1,5}$/.test(text) ? Number(text) : 0;
  return page >= 1 && page <= NOTE_PAGE_MAX ? page : undefined;
}

/** The note as a chat message of at most `max` characters. `format` puts what is said around it. */
export function getNoteMessageText(
  note: Pick<BookNote, "kind" | "body" | "quoteText">,
  format: (text: string) => string,
  max = NOTE_MESSAGE_MAX_LENGTH,
): string {
  const text = ((note.kind === "quote" ? note.quoteText : note.body) ?? "").trim();
  const room = Math.max(0, max - countCharacters(format("")));
  const characters = Array.from(text);
  if (characters.length <= room) return format(text);
  const start = characters.slice(0, Math.max(0, room - 1)).join("");
  return format(`${start.trimEnd()}…`);
}

export function countNotesByKind(notes: readonly BookNote[]): Record<NoteKind, number> {
  const counts = { note: 0, quote: 0, word: 0 };
  for (const { kind } of notes) counts[kind] += 1;
  return counts;
}

/** Whether each word of the query is somewhere in the note, or in the title or authors of its book. */
export function matchesNoteSearch(
  note: BookNote,
  book: WorkSummary | undefined,
  query: string,
): boolean {
  const texts = [note.word, note.quoteText, note.body, book?.title, ...(book?.authors ?? [])];
  return matchesWords(texts, query);
}

/** In a book's notes, the page that the reader has come to. */
export type PageOrderItem = { type: "note"; note: BookNote } | { type: "place"; page: number };

/** Along the pages, and then those without a page; the reader's place stands after what they have read. */
export function getNotesInPageOrder(
  notes: readonly BookNote[],
  page: number | null,
): PageOrderItem[] {
  const byPage = (note: BookNote) => note.page ?? Infinity;
  const sorted = [...notes].sort(
    // Without pages both are endless, and their difference is none.
    (one, other) => byPage(one) - byPage(other) || compareText(one.createdAt, other.createdAt),
  );
  const items: PageOrderItem[] = sorted.map((note) => ({ type: "note", note }));
  if (page === null) return items;
  const readCount = sorted.filter((note) => byPage(note) <= page).length;
  return [...items.slice(0, readCount), { type: "place", page }, ...items.slice(readCount)];
}

export interface WorkNotes {
  workId: string;
  notes: BookNote[];
}

/** The books in the order of their first notes. */
export function groupNotesByWork(notes: readonly BookNote[]): WorkNotes[] {
  const groups = new Map<string, BookNote[]>();
  for (const note of notes) {
    const group = groups.get(note.workId);
    if (group) group.push(note);
    else groups.set(note.workId, [note]);
  }
  return Array.from(groups, ([workId, ofWork]) => ({ workId, notes: ofWork }));
}

/** Stands for the words that begin with no letter. */
export const OTHER_WORDS_HEADING = "#";

export interface WordSection {
  letter: string;
  words: BookNote[];
}

/** The words as a glossary in the order of the language, by their first letters. */
export function getWordSections(notes: readonly BookNote[], locale: string): WordSection[] {
  const { compare: collate } = new Intl.Collator(locale, { sensitivity: "base", numeric: true });
  const words = notes
    .filter((note) => note.kind === "word" && note.word)
    .sort((one, other) => collate(one.word ?? "", other.word ?? ""));

  const sections: WordSection[] = [];
  const others: BookNote[] = [];
  for (const note of words) {
    const [first = ""] = foldText(note.word ?? "");
    const letter = first.toLocaleUpperCase(locale);
    const last = sections.at(-1);
    if (!/^\p{L}/u.test(first)) others.push(note);
    else if (last?.letter === letter) last.words.push(note);
    else sections.push({ letter, words: [note] });
  }
  if (others.length > 0) sections.push({ letter: OTHER_WORDS_HEADING, words: others });
  return sections;
}
