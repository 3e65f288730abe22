import { useRef } from "react";

import { useAction } from "@/ui/hooks";

import { type BookReview, likeReview, toggleLike, unlikeReview } from "./bookReviews";

/**
 * Likes a review or takes the like back, shown before it is saved. One write at a time for a review:
 * a failure then takes back just what this tap did.
 */
export function useReviewLikes(
  updateReview: (reviewId: string, change: (review: BookReview) => BookReview) => void,
) {
  const saving = useRef(new Set<string>());
  const save = useAction(async (review: BookReview) => {
    updateReview(review.id, toggleLike);
    try {
      await (review.hasLiked ? unlikeReview(review.id) : likeReview(review.id));
    } catch (error) {
      updateReview(review.id, toggleLike);
      throw error;
    }
  });

  return {
    error: save.error,
    async toggle(review: BookReview): Promise<void> {
      if (saving.current.has(review.id)) return;
      saving.current.add(review.id);
      await save.run(review);
      saving.current.delete(review.id);
    },
  };
}
