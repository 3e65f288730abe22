import { type BookNote, getWordSections, groupNotesByWork } from "./noteRules";

/** What the page of all notes shows, in the order of its tabs. */
export const NOTES_TABS = ["all", "note", "quote", "word", "shared"] as const;
export type NotesTab = (typeof NOTES_TABS)[number];

export function isOnNotesTab(note: BookNote, tab: NotesTab): boolean {
  if (tab === "all") return true;
  return tab === "shared" ? note.audience !== "only_me" : note.kind === tab;
}

/** One line of the page: a heading, or an entry below it. */
export type NotesRow = { key: string } & (
  | { type: "book"; workId: string; count: number }
  | { type: "letter"; letter: string }
  | { type: "note"; workId: string; note: BookNote }
);

/** Words as a glossary, everything else by its book. Each entry is a row, since a book may have hundreds. */
export function listNotes(notes: readonly BookNote[], tab: NotesTab, locale: string): NotesRow[] {
  if (tab === "word") {
    return getWordSections(notes, locale).flatMap(({ letter, words }, place) => [
      // The same letter may come twice: Æ folds to itself, but sorts among the words with A.
      { key: `letter-${letter}-${place}`, type: "letter" as const, letter },
      ...words.map(toRow),
    ]);
  }
  return groupNotesByWork(notes).flatMap(({ workId, notes: ofWork }) => [
    { key: `book-${workId}`, type: "book" as const, workId, count: ofWork.length },
    ...ofWork.map(toRow),
  ]);
}

function toRow(note: BookNote): NotesRow {
  return { key: note.id, type: "note", workId: note.workId, note };
}
