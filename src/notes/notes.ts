import { allowRepeat, changedRow, dataOf, requireUserId } from "@/backend/calls";
import { supabase } from "@/backend/client";
import type { Database } from "@/backend/schema";
import { getWorkSummaries, type WorkSummary } from "@/catalog/works";
import { getCoverChoiceUrls } from "@/contributions/coverChoice";

import { type BookNote, NOTE_AUDIENCES, type NoteFields, type NoteKind } from "./noteRules";

/** How many of the newest entries the page of all notes reads. */
export const MY_NOTES_LIMIT = 1000;

const NOTE_COLUMNS =
  "id,work_id,kind,body,quote_text,word,page,reading_id,created_at,audience,has_spoilers,taken_down_at";

const NOTE_ERRORS = {
  book_notes_taken_down_stay_private: "library.notes.sharing.errors.takenDown",
  book_notes_words_stay_private: "library.notes.sharing.errors.words",
  no_row_changed: "library.notes.gone",
} as const;

type NoteRow = Omit<Database["public"]["Tables"]["book_notes"]["Row"], "user_id">;

function toNote(row: NoteRow): BookNote {
  return {
    id: row.id,
    workId: row.work_id,
    kind: row.kind as NoteKind,
    body: row.body,
    quoteText: row.quote_text,
    word: row.word,
    page: row.page,
    readingId: row.reading_id,
    createdAt: row.created_at,
    audience: NOTE_AUDIENCES.find((audience) => audience === row.audience) ?? "only_me",
    hasSpoilers: row.has_spoilers,
    isTakenDown: row.taken_down_at !== null,
  };
}

/** What isn't given stays out of the request. */
function toColumns(fields: Partial<NoteFields>) {
  return {
    body: fields.body,
    quote_text: fields.quoteText,
    word: fields.word,
    page: fields.page,
    audience: fields.audience,
    has_spoilers: fields.hasSpoilers,
  };
}

function newestNotesOf(userId: string) {
  return supabase
    .from("book_notes")
    .select(NOTE_COLUMNS)
    .eq("user_id", userId)
    .order("created_at", { ascending: false })
    .order("id", { ascending: false });
}

/** The signed-in reader's journal about a book, the newest entry first. */
export async function getBookNotes(workId: string): Promise<BookNote[]> {
  const notes = newestNotesOf(await requireUserId()).eq("work_id", workId);
  return dataOf(await notes).map(toNote);
}

/** The newest entries about all books. */
export async function getMyNotes(): Promise<BookNote[]> {
  const notes = newestNotesOf(await requireUserId()).limit(MY_NOTES_LIMIT);
  return dataOf(await notes).map(toNote);
}

/** Null when it is gone, or somebody else's. */
export async function getMyNote(noteId: string): Promise<BookNote | null> {
  const notes = newestNotesOf(await requireUserId()).eq("id", noteId);
  const [row] = dataOf(await notes);
  return row ? toNote(row) : null;
}

/** The books by their ids, each with the cover that the reader chose; those they can't see are missing. */
export async function getNoteBooks(workIds: readonly string[]): Promise<Map<string, WorkSummary>> {
  const [books, choices] = await Promise.all([
    getWorkSummaries(workIds),
    getCoverChoiceUrls(workIds).catch(() => new Map<string, string>()),
  ]);
  return new Map(
    books.map((book) => [
      book.workId,
      { ...book, coverUrl: choices.get(book.workId) ?? book.coverUrl },
    ]),
  );
}

/**
 * Adds an entry under an id that was made for it on this device. An earlier try may have arrived though its
 * answer was lost: what has been typed since then, perhaps of another kind, takes its place.
 */
export async function addBookNote(
  noteId: string,
  workId: string,
  fields: NoteFields,
  readingId: string | null,
): Promise<BookNote> {
  const row = { id: noteId, work_id: workId, reading_id: readingId };
  const columns = { kind: fields.kind, ...toColumns(fields) };
  const notes = supabase.from("book_notes");
  const reply = await notes.insert({ ...row, ...columns }).select(NOTE_COLUMNS);
  const known = allowRepeat(reply, NOTE_ERRORS)
    ? await notes.update(columns).eq("id", noteId).select(NOTE_COLUMNS)
    : reply;
  return toNote(changedRow(known, NOTE_ERRORS));
}

/** Changes what is given, and never the kind. */
export async function updateBookNote(
  noteId: string,
  fields: Partial<NoteFields>,
): Promise<BookNote> {
  const notes = supabase.from("book_notes").update(toColumns(fields)).eq("id", noteId);
  return toNote(changedRow(await notes.select(NOTE_COLUMNS), NOTE_ERRORS));
}

/** One that is gone already is what was wanted. */
export async function deleteBookNote(noteId: string): Promise<void> {
  dataOf(await supabase.from("book_notes").delete().eq("id", noteId));
}
