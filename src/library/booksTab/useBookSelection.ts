/*
 * Holds the books picked for a bulk change, with a message about them, in one state that is null
 * while nothing is being selected. `start` opens it, `toggle` and `pickAll` change it through the
 * rules in `bulkRules`, and `stop` closes it. `pickAll` waits for books to be read, so its answer
 * counts only if no newer call or stop has come in between.
 */
import { useState } from "react";

import { useTranslation } from "@/backend/i18n";
import { useLatest, useStable } from "@/ui/hooks";
import { longPressFeedback } from "@/ui/longPressFeedback";

import type { LibraryBook } from "../books";
import { BULK_EDIT_MAX_BOOKS } from "../bulkChanges";
import type { ShelfOrder } from "../shelfOrder";
import { type BulkSelection, selectAll, toggleBook } from "./bulkRules";

export type BookSelecting = ReturnType<typeof useBookSelection>;

interface Selecting {
  books: BulkSelection;
  /** Begun without a book, so it doesn't end with the last one. */
  hasStartedEmpty: boolean;
  message: string | null;
}

/** The books that the reader has picked for a change. `gather` reads as many as may be picked. */
export function useBookSelection(gather: (wanted: number) => Promise<ShelfOrder | null>) {
  const { t } = useTranslation();
  const [selecting, setSelecting] = useState<Selecting | null>(null);
  const [isSelectingAll, setIsSelectingAll] = useState(false);
  const { begin, drop } = useLatest();
  const fullMessage = t("library.select.full", { count: BULK_EDIT_MAX_BOOKS });

  const start = useStable((book?: LibraryBook) => {
    if (book) longPressFeedback();
    setSelecting({
      books: new Map(book ? [[book.workId, book]] : []),
      hasStartedEmpty: !book,
      message: null,
    });
  });

  const toggle = useStable((book: LibraryBook) => {
    // Works from the last state, not the rendered one, so that several toggles before a render add
    // up. Without a selection it does nothing.
    setSelecting((last) => {
      if (!last) return null;
      const { selection, isFull } = toggleBook(last.books, book);
      // Begun with a book, the selection closes at 0 books; begun empty, it stays open with an
      // empty map.
      if (selection.size === 0 && !last.hasStartedEmpty) return null;
      return { ...last, books: selection, message: isFull ? fullMessage : null };
    });
  });

  function showMessage(message: string | null) {
    setSelecting((last) => last && { ...last, message });
  }

  function stop() {
    // Makes a running `pickAll` outdated. That call then returns without touching the state, which
    // is why its flag has to be cleared here.
    drop();
    setIsSelectingAll(false);
    setSelecting(null);
  }

  async function pickAll() {
    const isNewest = begin();
    setIsSelectingAll(true);
    showMessage(null);
    try {
      const place = await gather(BULK_EDIT_MAX_BOOKS);
      if (!isNewest()) return;
      if (place) {
        // Adds to the books as they are when the answer arrives, so toggles made in the meantime
        // aren't lost. A null `place` skips this and leaves the selection as it was.
        setSelecting((last) => {
          if (!last) return null;
          const { selection, isFull } = selectAll(last.books, place.books, place.hasMore);
          return { ...last, books: selection, message: isFull ? fullMessage : null };
        });
      }
    } catch {
      // An outdated call must not report its failure nor reach the line that clears the flag,
      // which now belongs to a newer call; a `finally` would clear it regardless.
      if (!isNewest()) return;
      showMessage(t("library.select.selectAllFailed"));
    }
    setIsSelectingAll(false);
  }

  return {
    isSelecting: selecting !== null,
    selection: selecting?.books ?? null,
    message: selecting?.message ?? null,
    isSelectingAll,
    /** Until the selection changes. */
    showMessage,
    start,
    toggle,
    stop,
    pickAll,
  };
}
