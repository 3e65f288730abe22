import type { Reading } from "@/library/readings";
import type { ReadingStatus } from "@/library/readingStatus";
import type { MyReview } from "@/library/reviews";

/** Why the review card is open: the book was finished or stopped, or its review is being changed. */
export type FinishedCardMode = "finished" | "stopped" | "edit";

/** Whoever has read the book to its end, or as far as they would, can rate it. */
export function canOfferReview(history: readonly Reading[]): boolean {
  return history.some((read) => read.finishedOn ?? read.stoppedOn ?? read.isFinishedUndated);
}

/** The card to open after a status was saved. `review` is the one from before. */
export function getReviewCardAfterStatus(
  status: ReadingStatus,
  review: MyReview | null,
): FinishedCardMode | null {
  if (status === "finished") return "finished";
  return status === "did_not_finish" && !review?.stars ? "stopped" : null;
}
