import { useState } from "react";

import { updateReadingDates } from "@/library/readings";
import { getMyReview, type MyReview, saveMyReview } from "@/library/reviews";
import { getWishlistEntry, saveWishlistEntry, type WishlistEntry } from "@/library/wishlist";
import { useUnsavedChanges } from "@/ui/drafts";
import { useAction } from "@/ui/hooks";
import type { StarValue } from "@/ui/stars";

import { readTypedDates, toTypedReadDates } from "../progress/readDates";
import { useKeptForm } from "../useKeptForm";
import type { PageState } from "../usePageData";
import { canOfferReview, type FinishedCardMode } from "./reviewOffer";

/** What the card asks. */
export interface ReviewForm {
  stars: StarValue;
  thoughts: string;
  hasSpoilers: boolean;
  wantsToOwn: boolean;
}

/** The card in which a reader rates the book and says what they think of it. */
export function useMyReview({ workId, data, showSaved }: PageState) {
  const { review, copies, history } = data;
  const [newestRead] = history;
  const [mode, setMode] = useState<FinishedCardMode | null>(null);
  /** Tapped before the card was open. */
  const [firstStars, setFirstStars] = useState<StarValue>(null);

  const toForm = (written: MyReview | null, wishlist: WishlistEntry | null): ReviewForm => ({
    stars: firstStars ?? written?.stars ?? null,
    thoughts: written?.body ?? "",
    hasSpoilers: written?.hasSpoilers ?? false,
    wantsToOwn: wishlist?.wantsToOwn ?? false,
  });
  const form = useKeptForm(toForm(review, data.wishlist));
  const dates = useKeptForm(toTypedReadDates(newestRead));
  const datedRead = mode === "finished" && newestRead?.finishedOn ? newestRead : null;
  const hasTyped = form.isDirty || (datedRead !== null && dates.isDirty);
  useUnsavedChanges(mode !== null && hasTyped);
  const saving = useAction(save);

  function open(next: FinishedCardMode | null, stars: StarValue = null) {
    // Each occasion asks about another read.
    dates.clear();
    saving.clearError();
    setMode(next);
    setFirstStars(stars);
  }
  function close() {
    open(null);
    form.clear();
  }

  /** Finishing a book takes it off the saved ones, unless its reader wants to own it. */
  async function saveWish(
    wantsToOwn: boolean,
    wishlist: WishlistEntry | null,
  ): Promise<WishlistEntry | null> {
    const isChanged = mode === "finished" || wantsToOwn !== (wishlist?.wantsToOwn ?? false);
    if (copies.length > 0 || !isChanged) return wishlist;
    const editionId = wishlist?.editionId ?? data.edition?.id ?? null;
    const editionNote = wishlist?.editionNote ?? null;
    const wish = wantsToOwn ? { wantsToOwn, editionId, editionNote } : null;
    if (wish || wishlist) await saveWishlistEntry(workId, wish);
    return wish;
  }

  async function save(): Promise<void> {
    const sent = { form: form.typed, dates: dates.typed };
    if (datedRead && dates.isDirty) {
      await updateReadingDates(datedRead.id, readTypedDates(dates.values, { needsFinish: true }));
    }
    const newest = await Promise.all([getMyReview(workId), getWishlistEntry(workId)]);
    const { stars, thoughts, hasSpoilers, wantsToOwn } = { ...toForm(...newest), ...sent.form };
    const body = thoughts.trim() || null;
    const written = { stars, body, hasSpoilers: hasSpoilers && body !== null };
    await saveMyReview(workId, written);
    const wish = await saveWish(wantsToOwn, newest[1]);
    if (form.isStill(sent.form) && dates.isStill(sent.dates)) close();
    void showSaved({ review: stars !== null || body ? written : null, wishlist: wish });
  }

  return {
    mode,
    form,
    /** Null when the card doesn't ask for them. */
    dates: datedRead && dates,
    saving,
    /** There is a review, one being written, or a reason to ask for one. */
    isShown: mode !== null || review !== null || canOfferReview(history),
    edit: (stars: StarValue = null) => open("edit", stars),
    close,
    /** Opens the card that fits a new status, or closes it. What was typed is not thrown away. */
    offer: (next: FinishedCardMode | null) => open(next ?? (form.isDirty ? "edit" : null)),
  };
}
