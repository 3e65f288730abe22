import { useState } from "react";

import { removeFromWishlist, saveWishlistEntry, type WishlistEntry } from "@/library/wishlist";

import { useOwnership } from "./copies/useOwnership";
import { useProgress } from "./progress/useProgress";
import { useReads } from "./progress/useReads";
import { useMyReview } from "./reviews/useMyReview";
import { useBookPage } from "./useBookPage";
import { useShownCover } from "./useShownCover";

/** The rows of the shelf part; at most one is open. */
export type ShelfSection = "reading" | "collection" | "saved";

/** All that the sections of the book page share. */
export type BookDetails = ReturnType<typeof useBookDetails>;

export function useBookDetails(workId: string, editionId?: string) {
  const page = useBookPage(workId, editionId);
  const progress = useProgress(workId, page.data?.status === "reading");
  const cover = useShownCover(page);
  const ownership = useOwnership(page, cover.copyStates);
  const review = useMyReview(page);
  const [openSection, setOpenSection] = useState<ShelfSection | null>(
    // Whoever scanned a copy may want to add it.
    editionId ? "collection" : null,
  );
  const [wasRemoved, setWasRemoved] = useState(false);

  const reads = useReads(page, {
    onStatusSaved(status) {
      review.offerAfter(status);
      if (status === "reading") void progress.reload();
    },
    onUnfinished(status) {
      review.close();
      if (status === "reading") void progress.reload();
    },
  });

  const changeWish = (entry: WishlistEntry | null) =>
    page.run(async () => {
      await (entry ? saveWishlistEntry(workId, entry) : removeFromWishlist(workId));
      page.patch({ wishlist: entry });
      ownership.closeSavedQuestion();
    });

  return {
    page,
    progress,
    cover,
    ownership,
    review,
    reads,
    changeWish,
    openSection,
    toggleSection: (section: ShelfSection) =>
      setOpenSection(openSection === section ? null : section),
    wasRemoved,

    /** The shortcut: what the reader has noted about a wish is not thrown away by a tap. */
    toggleSaved() {
      const entry = page.data?.wishlist;
      if (!entry) void changeWish({ wantsToOwn: false, editionId: null, editionNote: null });
      else if (entry.wantsToOwn || entry.editionNote) setOpenSection("saved");
      else void changeWish(null);
    },

    /** The backend has taken the book out of the reader's library. */
    showRemoved() {
      page.patch({ status: "not_started", wishlist: null, copies: [], history: [] });
      progress.setIsEditing(false);
      review.close();
      reads.closeUnfinishQuestion();
      ownership.closeNotice();
      ownership.closeSavedQuestion();
      setOpenSection(null);
      setWasRemoved(true);
    },
  };
}
