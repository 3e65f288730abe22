import {
  anyNumberOf,
  type Checked,
  isText,
  isWhole,
  mapOf,
  orNull,
  recordWith,
} from "@/backend/checks";

import { CATALOG_ITEM, type CatalogCursor, getCatalogPage } from "./catalogPages";
import { invoke } from "./coverRequests";

const PAGE_SIZE = 20;

const isUpdate = recordWith({
  ...CATALOG_ITEM,
  title: isText,
  /** "correction" for a suggestion, anything else for a cover. */
  kind: isText,
  decision: isText,
  decisions: orNull(mapOf(isText)),
  reason: orNull(isText),
  work_id: isText,
  read_at: orNull(isText),
});
/** A decision on something that the reader has sent. */
export type CatalogUpdate = Checked<typeof isUpdate>;

const isCoverSubmission = recordWith({
  ...CATALOG_ITEM,
  title: isText,
  status: isText,
  reason: orNull(isText),
  work_id: isText,
});
/** A cover that the reader has sent. */
export type CoverSubmission = Checked<typeof isCoverSubmission>;

const isReviewSubmission = recordWith({
  ...CATALOG_ITEM,
  title: isText,
  authors: orNull(anyNumberOf(isText)),
  edition_title: orNull(isText),
  edition_name: orNull(isText),
  edition_status: isText,
  work_status: isText,
  description: orNull(isText),
  publisher: orNull(isText),
  published_year: orNull(isWhole),
  format: orNull(isText),
  language: orNull(isText),
  isbn: orNull(isText),
});
/** A cover that waits for a reviewer. */
export type ReviewSubmission = Checked<typeof isReviewSubmission>;

export interface ReviewImage {
  kind: string;
  /** Shows the photo for a few minutes. */
  url: string;
}

export function getCatalogUpdatesPage(cursor: CatalogCursor | null = null, limit = PAGE_SIZE) {
  return getCatalogPage("updates-page", isUpdate, cursor, limit);
}

export function getCoverSubmissionsPage(cursor: CatalogCursor | null = null, limit = PAGE_SIZE) {
  return getCatalogPage("submissions-page", isCoverSubmission, cursor, limit);
}

/** For reviewers alone. */
export function getReviewQueuePage(cursor: CatalogCursor | null = null, limit = PAGE_SIZE) {
  return getCatalogPage("review-queue-page", isReviewSubmission, cursor, limit);
}

export async function markCatalogNotificationRead(notificationId: string): Promise<void> {
  await invoke({ action: "mark-read", notificationId });
}

export async function getCanReviewCovers(): Promise<boolean> {
  return (await invoke({ action: "is-admin" })) === true;
}

export function getReviewImages(submissionId: string): Promise<ReviewImage[]> {
  return invoke({ action: "review-images", submissionId });
}

export async function reviewCover(
  submissionId: string,
  decision: "approved" | "rejected",
  reason: string,
  approveCatalog = false,
): Promise<void> {
  await invoke({ action: "review", submissionId, decision, reason, approveCatalog });
}
