import type { BookNote } from "./noteRules";

/** What the entries of a list do to it: `update` changes what it holds, `reload` reads it again. */
export function makeListHandlers(
  update: (change: (notes: BookNote[]) => BookNote[]) => void,
  reload: () => Promise<void>,
) {
  return {
    onChanged: (changed: BookNote) =>
      update((notes) => notes.map((note) => (note.id === changed.id ? changed : note))),
    onDeleted: (noteId: string) => update((notes) => notes.filter(({ id }) => id !== noteId)),
    onCancel: () => void reload(),
  };
}
