import { type Book, getBook } from "@/catalog/books";
import { type Edition, getEdition } from "@/catalog/editions";
import { getMyCopies, type OwnedCopy } from "@/library/copies";
import { getReadingHistory, type Reading } from "@/library/readings";
import { getReadingStatus, type ReadingStatus } from "@/library/readingStatus";
import { getMyReview, type MyReview } from "@/library/reviews";
import { getWishlistEntry, type WishlistEntry } from "@/library/wishlist";

import { createPreloader } from "./preloader";

/** What the book page shows of a work, and of the reader's own dealings with it. */
export interface BookPageData {
  book: Book;
  /** The edition that the page was opened for, or that was picked on it. */
  edition: Edition | null;
  status: ReadingStatus;
  wishlist: WishlistEntry | null;
  /** The oldest first. */
  copies: OwnedCopy[];
  review: MyReview | null;
  /** The newest read first. */
  history: Reading[];
}

export async function loadBookPage(workId: string, editionId?: string): Promise<BookPageData> {
  const [book, edition, status, wishlist, copies, review, history] = await Promise.all([
    getBook(workId),
    editionId ? getEdition(editionId) : null,
    getReadingStatus(workId),
    getWishlistEntry(workId),
    getMyCopies(workId),
    getMyReview(workId),
    getReadingHistory(workId),
  ]);
  return { book, edition, status, wishlist, copies, review, history };
}

/** The neighbours on a shelf, loaded before the reader turns to them. */
export const bookPagePreloads = createPreloader((workId: string) => loadBookPage(workId), 120_000);
