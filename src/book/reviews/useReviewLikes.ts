import { useRef, useState } from "react";

import { getErrorMessage } from "@/backend/errors";

import { type BookReview, likeReview, toggleLike, unlikeReview } from "./bookReviews";

/**
 * Likes a review or takes the like back, shown before it is saved. A review has one write at a time:
 * a tap during it only says what the reader wants, and is saved next.
 */
export function useReviewLikes(
  updateReview: (reviewId: string, change: (review: BookReview) => BookReview) => void,
) {
  const wanted = useRef(new Map<string, boolean>());
  const [failure, setFailure] = useState<{ reviewId: string; error: string } | null>(null);

  const show = (reviewId: string, isLiked: boolean) =>
    updateReview(reviewId, (review) => (review.hasLiked === isLiked ? review : toggleLike(review)));

  async function toggle({ id, hasLiked }: BookReview): Promise<void> {
    const isSaving = wanted.current.has(id);
    wanted.current.set(id, !hasLiked);
    setFailure(null);
    show(id, !hasLiked);
    if (isSaving) return;

    let isLiked = hasLiked;
    try {
      while (wanted.current.get(id) !== isLiked) {
        await (isLiked ? unlikeReview(id) : likeReview(id));
        isLiked = !isLiked;
      }
    } catch (caught) {
      // A reader who has thought better of it meanwhile has lost nothing.
      if (wanted.current.get(id) !== isLiked) {
        setFailure({ reviewId: id, error: getErrorMessage(caught) });
      }
      show(id, isLiked);
    }
    wanted.current.delete(id);
  }

  return { toggle, error: failure?.error ?? null, failedId: failure?.reviewId };
}
