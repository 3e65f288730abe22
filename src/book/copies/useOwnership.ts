import { useEffect, useState } from "react";

import { type CopyCoverState, getUnownAction } from "@/contributions/copyCovers";
import {
  addOwnedCopy,
  getMyCopies,
  type OwnedCopy,
  removeOwnedCopy,
  toPlainCopy,
} from "@/library/copies";
import { toBookFormat } from "@/library/formats";
import { saveWishlistEntry, type WishlistEntry } from "@/library/wishlist";
import { useDraftTracker, useUnsavedChanges } from "@/ui/drafts";
import { useAction } from "@/ui/hooks";
import { useForm } from "@/ui/useForm";

import type { PageState } from "../usePageData";

/** What came of the shortcut, and can be taken back. */
type Notice =
  | { kind: "added"; copyId: string; wish: WishlistEntry | null }
  | { kind: "removed"; copy: OwnedCopy };

/** Puts the book on the reader's shelf and takes it off again. */
export function useOwnership(
  { workId, data, showSaved }: PageState,
  coverStates: readonly CopyCoverState[] | null,
) {
  const { edition, copies } = data;
  const [notice, setNotice] = useState<Notice | null>(null);
  const [isAskingToRemove, setIsAskingToRemove] = useState(false);
  const [isNewlyOwned, setIsNewlyOwned] = useState(false);
  const forms = useDraftTracker();
  useUnsavedChanges(forms.hasUnsavedChanges);
  // The shortcut and what it leads to: one thing at a time.
  const change = useAction((act: () => Promise<void>) => act());
  const { clearError } = change;
  const isOwned = copies.length > 0;
  // What failed was saved all the same, as the page has learnt since.
  useEffect(() => clearError, [isOwned, clearError]);

  // A copy keeps its id until it is known to be there: the reader may leave the page and press again.
  const newCopy = useForm({ key: `copy ${workId} after ${copies.length}`, initial: {} });

  /** Adds a copy of the edition that the page shows, else of the one that the reader wanted, and gives its id. */
  async function add(): Promise<string> {
    const { id } = newCopy;
    newCopy.change({});
    const wanted = edition || copies.length > 0 ? null : data.wishlist;
    const editionId = edition?.id ?? wanted?.editionId ?? null;
    const copy = {
      ...toPlainCopy(id, { editionId, format: toBookFormat(edition?.format) }),
      editionNote: wanted?.editionNote ?? null,
    };
    await addOwnedCopy({ ...copy, workId });
    newCopy.clear();
    setIsAskingToRemove(false);
    setIsNewlyOwned(data.wishlist !== null);
    void showSaved({ copies: [...copies, copy] });
    return id;
  }
  async function remove(removed: readonly OwnedCopy[]): Promise<void> {
    await Promise.all(removed.map(({ id }) => removeOwnedCopy(id)));
    setIsNewlyOwned(false);
    const removedIds = removed.map(({ id }) => id);
    void showSaved({ copies: copies.filter(({ id }) => !removedIds.includes(id)) });
  }

  return {
    notice,
    closeNotice: () => setNotice(null),
    /** The copy has got details, which "Undo" would take along. */
    closeAdded: (copyId: string) =>
      setNotice((last) => (last?.kind === "added" && last.copyId === copyId ? null : last)),
    isBusy: change.isBusy,
    error: change.error,
    clearError,
    /** For the forms of copies: one that holds something isn't let go without a question. */
    formTracker: forms.tracker,

    /** More than a plain copy would go. */
    hasRemovalQuestion: isAskingToRemove && copies.length > 0,
    closeRemovalQuestion: () => setIsAskingToRemove(false),

    /** The book is on the shelf now, and still among the saved ones. */
    hasSavedQuestion: isNewlyOwned && data.wishlist !== null,
    closeSavedQuestion: () => setIsNewlyOwned(false),

    /** The shortcut: owns the book, or lets it go when nothing is lost with it. */
    pressOwn: () =>
      change.run(async () => {
        if (copies.length === 0) {
          const copyId = await add();
          return setNotice({ kind: "added", copyId, wish: data.wishlist });
        }
        // Another device may have noted something about the copy since.
        const newest = await getMyCopies(workId);
        const [copy] = newest;
        const isPlain = getUnownAction(newest, coverStates) !== "confirm";
        if (copy && isPlain && !forms.hasUnsavedChanges) {
          await remove(newest);
          setNotice({ kind: "removed", copy });
        } else {
          setIsAskingToRemove(true);
          void showSaved({ copies: newest });
        }
      }),
    removeAll: () =>
      change.run(async () => {
        setIsAskingToRemove(false);
        await remove(copies);
        setNotice(null);
      }),
    undo: () =>
      change.run(async () => {
        if (notice?.kind === "added") {
          // Taken off the saved books since the copy was there.
          if (notice.wish && !data.wishlist) await saveWishlistEntry(workId, notice.wish);
          await remove(copies.filter(({ id }) => id === notice.copyId));
        }
        if (notice?.kind === "removed") {
          // With its old id, so that it comes back once.
          await addOwnedCopy({ ...notice.copy, workId });
          void showSaved({ copies: [...copies, notice.copy] });
        }
        setNotice(null);
      }),

    /** For the list of copies, which shows a failure itself. */
    async addAnother() {
      // Details of the copy before this one may be half typed.
      setNotice((last) => (last?.kind === "added" ? last : null));
      await add();
    },
  };
}
