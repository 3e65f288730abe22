import { useEffect, useEffectEvent } from "react";

import { useTranslation } from "@/backend/i18n";

import { NoteEditor } from "./NoteEditor";
import { type BookNote, makeNoteDraft } from "./noteRules";
import { addBookNote } from "./notes";
import { useOpenEditor } from "./openEditors";

interface NewNoteProps {
  /** Made for it when it was begun, so that it is added once however often it is sent. */
  id: string;
  workId: string;
  /** The reader's current read, and where they are in it. */
  read: { readingId: string; page: number | null } | undefined;
  takesFocus: boolean;
  onShown: () => void;
  onSaved: (note: BookNote) => void;
  onCancel: () => void;
}

export function NewNote(props: NewNoteProps) {
  const { id, workId, read } = props;
  const { t } = useTranslation();
  const tellShown = useEffectEvent(props.onShown);
  useEffect(() => tellShown(), []);
  const editor = useOpenEditor(id, makeNoteDraft(read?.page ?? null));
  return (
    <NoteEditor
      title={t("library.notes.newTitle")}
      draft={editor.draft}
      onChange={editor.change}
      isKindChangeable
      takesFocus={props.takesFocus}
      onSave={async (fields) => {
        const note = await addBookNote(id, workId, fields, read?.readingId ?? null);
        editor.close();
        props.onSaved(note);
      }}
      onCancel={() => {
        editor.close();
        props.onCancel();
      }}
    />
  );
}
