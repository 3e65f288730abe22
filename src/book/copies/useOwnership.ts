import { useState } from "react";

import { type CopyCoverState, getUnownAction } from "@/contributions/copyCovers";
import { addOwnedCopy, getMyCopies, type OwnedCopy, removeOwnedCopy } from "@/library/copies";
import { toBookFormat } from "@/library/formats";
import { useAction } from "@/ui/hooks";

import type { BookPage } from "../useBookPage";

/** What the page says or asks about the reader's copies; one thing at a time. */
type Notice =
  | { kind: "added"; copyId: string }
  | { kind: "removed"; copy: Pick<OwnedCopy, "editionId" | "format"> }
  | { kind: "confirmRemoval" };

/** Puts the book on the reader's shelf and takes it off again. */
export function useOwnership(page: BookPage, coverStates: readonly CopyCoverState[] | null) {
  const { workId, data, patch, run } = page;
  const [notice, setNotice] = useState<Notice | null>(null);
  /** The book is owned now, and still among the saved ones. */
  const [isSavedQuestionShown, setIsSavedQuestionShown] = useState(false);

  const readCopies = async () => patch({ copies: await getMyCopies(workId) });
  // `run` shows the failure; `useAction` keeps a second press from starting.
  const change = useAction((act: () => Promise<void>) => run(act));

  function addCopy(options: { isFromShortcut: boolean }) {
    if (!data) return;
    const { edition, wishlist } = data;
    setNotice(null);
    void change.run(async () => {
      const copyId = await addOwnedCopy({
        workId,
        editionId: edition?.id ?? null,
        format: toBookFormat(edition?.format),
      });
      if (options.isFromShortcut) setNotice({ kind: "added", copyId });
      await readCopies();
      if (wishlist) setIsSavedQuestionShown(true);
    });
  }

  function removeAll({ isConfirmed }: { isConfirmed: boolean }) {
    const copies = data?.copies ?? [];
    void change.run(async () => {
      await Promise.all(copies.map((copy) => removeOwnedCopy(copy.id)));
      const [only] = copies;
      const canUndo = !isConfirmed && copies.length === 1 && only;
      setNotice(canUndo ? { kind: "removed", copy: only } : null);
      setIsSavedQuestionShown(false);
      await readCopies();
    });
  }

  return {
    notice,
    isBusy: change.isBusy,
    isSavedQuestionShown,
    closeSavedQuestion: () => setIsSavedQuestionShown(false),
    closeNotice: () => setNotice(null),
    addCopy,
    removeAll,
    readCopies: () => run(readCopies),

    /** The shortcut: owns the book, or lets it go when nothing is lost with it. */
    pressOwn() {
      const action = getUnownAction(data?.copies ?? [], coverStates);
      if (action === "none") addCopy({ isFromShortcut: true });
      else if (action === "remove") removeAll({ isConfirmed: false });
      else setNotice({ kind: "confirmRemoval" });
    },

    undo() {
      if (!notice || notice.kind === "confirmRemoval") return;
      void change.run(async () => {
        if (notice.kind === "added") {
          await removeOwnedCopy(notice.copyId);
          setIsSavedQuestionShown(false);
        } else {
          const { editionId, format } = notice.copy;
          await addOwnedCopy({ workId, editionId, format });
        }
        setNotice(null);
        await readCopies();
      });
    },
  };
}
