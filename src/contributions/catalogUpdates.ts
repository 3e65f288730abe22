import type { BookFormat } from "@/library/formats";

import {
  type CatalogCursor,
  type CatalogItem,
  type CatalogPage,
  getCatalogPage,
} from "./catalogPages";
import { invoke } from "./coverRequests";

const PAGE_SIZE = 20;

/** A decision on something that the reader has sent. */
export interface CatalogUpdate extends CatalogItem {
  title: string;
  /** "correction" for a suggestion, anything else for a cover. */
  kind: string;
  decision: string;
  decisions: Record<string, string> | null;
  reason: string | null;
  work_id: string;
  read_at: string | null;
}

/** A cover that the reader has sent. */
export interface CoverSubmission extends CatalogItem {
  title: string;
  status: string;
  reason: string | null;
  work_id: string;
}

/** A cover that waits for a reviewer. */
export interface ReviewSubmission extends CatalogItem {
  title: string;
  authors: string[] | null;
  edition_title: string | null;
  edition_name: string | null;
  edition_status: string;
  work_status: string;
  description: string | null;
  publisher: string | null;
  published_year: number | null;
  format: BookFormat | null;
  language: string | null;
  isbn: string | null;
}

export interface ReviewImage {
  kind: string;
  /** Shows the photo for a few minutes. */
  url: string;
}

export function getCatalogUpdatesPage(
  cursor: CatalogCursor | null = null,
  limit = PAGE_SIZE,
): Promise<CatalogPage<CatalogUpdate>> {
  return getCatalogPage("updates-page", cursor, limit);
}

interface SubmissionOf {
  own: CoverSubmission;
  queue: ReviewSubmission;
}

/** The reader's own submissions, or those that wait for a reviewer. */
export function getCoverSubmissionsPage<IsQueue extends boolean>(
  isQueue: IsQueue,
  cursor: CatalogCursor | null = null,
  limit = PAGE_SIZE,
): Promise<CatalogPage<SubmissionOf[IsQueue extends true ? "queue" : "own"]>> {
  return getCatalogPage(isQueue ? "review-queue-page" : "submissions-page", cursor, limit);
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
