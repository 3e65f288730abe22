import { useState } from "react";

import { getReadingHistory, updateReadingDates } from "@/library/readings";
import type { ReadingStatus } from "@/library/readingStatus";
import { saveMyReview } from "@/library/reviews";
import { removeFromWishlist, saveWishlistEntry, type WishlistEntry } from "@/library/wishlist";
import { useAction } from "@/ui/hooks";
import { isSamePartialDay, toPartialDay } from "@/ui/partialDay";
import type { StarValue } from "@/ui/stars";

import type { BookPage } from "../useBookPage";
import type { FinishedCardResult } from "./FinishedCard";
import { type FinishedCardMode, getReviewCardAfterStatus } from "./reviewOffer";

/** The open card: after finishing or stopping a book, or to change the review. */
interface OpenCard {
  mode: FinishedCardMode;
  /** What the reader has tapped already. */
  stars: StarValue;
}

/** The card in which a reader rates the book and says what they think of it. */
export function useMyReview({ workId, data, patch, run }: BookPage) {
  const [card, setCard] = useState<OpenCard | null>(null);

  async function saveDates(dates: FinishedCardResult["dates"]) {
    const newest = data?.history[0];
    if (!dates || !newest) return;
    const startedOn = toPartialDay(newest.startedOn, newest.startedPrecision);
    const finishedOn = toPartialDay(newest.finishedOn, newest.finishedPrecision);
    const isUnchanged =
      isSamePartialDay(startedOn, dates.startedOn) &&
      isSamePartialDay(finishedOn, dates.finishedOn);
    if (isUnchanged) return;
    await updateReadingDates(newest.id, dates);
    patch({ history: await getReadingHistory(workId) });
  }

  /** A finished book that isn't owned leaves the saved ones, unless its reader wants to own it. */
  async function saveWish(
    wantsToOwn: boolean,
    mode: OpenCard["mode"],
  ): Promise<WishlistEntry | null> {
    const entry = data?.wishlist ?? null;
    const isOwned = (data?.copies.length ?? 0) > 0;
    const isChanged = mode === "finished" || wantsToOwn !== (entry?.wantsToOwn ?? false);
    if (isOwned || !isChanged) return entry;
    if (!wantsToOwn) {
      if (entry) await removeFromWishlist(workId);
      return null;
    }
    const wish = {
      wantsToOwn,
      editionId: entry?.editionId ?? data?.edition?.id ?? null,
      editionNote: entry?.editionNote ?? null,
    };
    await saveWishlistEntry(workId, wish);
    return wish;
  }

  const save = useAction((result: FinishedCardResult) =>
    run(async () => {
      if (!data || !card) return;
      await saveDates(result.dates);
      await saveMyReview(workId, result.review);
      const wishlist = await saveWish(result.wantsToOwn, card.mode);
      const { stars, body } = result.review;
      patch({ review: stars !== null || body ? result.review : null, wishlist });
      setCard(null);
    }),
  );

  return {
    card,
    isSaving: save.isBusy,
    save: save.run,
    close: () => setCard(null),
    edit: (stars: StarValue = null) => setCard({ mode: "edit", stars }),
    offerAfter(status: ReadingStatus) {
      const mode = getReviewCardAfterStatus(status, data?.review ?? null);
      setCard(mode && { mode, stars: null });
    },
  };
}
