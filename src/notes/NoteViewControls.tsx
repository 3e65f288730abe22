import { useState } from "react";

import { useTranslation } from "@/backend/i18n";
import { ChipChoice } from "@/ui/ChipChoice";
import { ViewTabs } from "@/ui/ViewTabs";

import {
  type BookNote,
  countNotesByKind,
  getNotesInPageOrder,
  NOTE_KINDS,
  type NoteKind,
  type PageOrderItem,
} from "./noteRules";

const NOTE_ORDERS = ["page", "newest"] as const;
export type NoteOrder = (typeof NOTE_ORDERS)[number];

type NoteView = ReturnType<typeof useNoteView>;

/** Which of a book's notes are shown, and in what order. `page` is the reader's own place. */
export function useNoteView(notes: readonly BookNote[], page: number | null) {
  const [chosenKind, showKind] = useState<NoteKind | null>(null);
  const [order, setOrder] = useState<NoteOrder>("page");

  const counts = countNotesByKind(notes);
  const kinds = NOTE_KINDS.filter((kind) => counts[kind] > 0);
  // The last of its kind may be gone by now.
  const kind = kinds.length > 1 && chosenKind && counts[chosenKind] > 0 ? chosenKind : null;
  const shown = notes.filter((note) => kind === null || note.kind === kind);
  const rows: PageOrderItem[] =
    order === "page"
      ? getNotesInPageOrder(shown, notes.length > 0 ? page : null)
      : shown.map((note) => ({ type: "note", note }));

  return { counts, kinds, kind, showKind, order, setOrder, rows };
}

/** Chips and tabs, as far as there is something to choose from. */
export function NoteViewControls({ view, count }: { view: NoteView; count: number }) {
  const { t } = useTranslation();
  const { counts, kinds, kind, showKind, order, setOrder } = view;
  return (
    <>
      {kinds.length > 1 && (
        <ChipChoice
          label={t("library.notes.kindLabel")}
          options={[null, ...kinds]}
          nameOf={(option) =>
            option
              ? t(`library.notes.filter.${option}`, { count: counts[option] })
              : t("library.notes.filter.all")
          }
          value={kind}
          onChange={showKind}
        />
      )}
      {count > 1 && (
        <ViewTabs
          value={order}
          options={NOTE_ORDERS.map((value) => ({
            value,
            label: t(`library.notes.bookPage.order.${value}`),
          }))}
          onChange={setOrder}
        />
      )}
    </>
  );
}
