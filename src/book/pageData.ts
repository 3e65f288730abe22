import { type Book, getBook } from "@/catalog/books";
import { type Edition, getEdition } from "@/catalog/editions";
import { type CoverChoice, getCoverChoice } from "@/contributions/coverChoice";
import { getMyCopies, type OwnedCopy } from "@/library/copies";
import { getReadingProgress, type ReadingProgress } from "@/library/progress";
import { getReadingHistory, type Reading } from "@/library/readings";
import { getReadingStatus, onReadingStatus, type ReadingStatus } from "@/library/readingStatus";
import { type BookRating, getBookRating, getMyReview, type MyReview } from "@/library/reviews";
import { getWishlistEntry, type WishlistEntry } from "@/library/wishlist";
import type { SharedReadSummary } from "@/rafts/records";
import { getMySharedReads } from "@/rafts/sharedReads";

import { type FriendReader, getFriendReaders } from "./friendReaders";
import { createPreloader } from "./preloader";
import { getReadingTime, type ReadingTime } from "./progress/readingTime";

/**
 * What the book page shows of a work, and of the reader's own dealings with it. Read together, so that
 * nothing moves once the page is there. It can do without the last seven: they are missing when they
 * couldn't be read.
 */
export interface BookPageData {
  book: Book;
  /** The edition that the page was opened for. */
  edition: Edition | null;
  status: ReadingStatus;
  wishlist: WishlistEntry | null;
  /** The oldest first. */
  copies: OwnedCopy[];
  review: MyReview | null;
  /** The newest read first. */
  history: Reading[];
  /** Of the newest copy. */
  ownedEdition?: Edition | null;
  coverChoice?: CoverChoice | null;
  /** How far the reader is; null when they aren't reading the book. */
  progress?: ReadingProgress | null;
  readingTime?: ReadingTime | null;
  rating?: BookRating;
  /** With whom the reader reads the book, or could. */
  sharedReads?: SharedReadSummary[];
  friends?: FriendReader[];
}

export async function loadBookPage(workId: string, editionId?: string): Promise<BookPageData> {
  const loadingCopies = getMyCopies(workId);
  const [book, edition, status, wishlist, copies, review, history, ...extras] = await Promise.all([
    getBook(workId),
    editionId ? getEdition(editionId) : null,
    getReadingStatus(workId),
    getWishlistEntry(workId),
    loadingCopies,
    getMyReview(workId),
    getReadingHistory(workId),
    ifReadable(loadingCopies.then(getNewestEdition)),
    ifReadable(getCoverChoice(workId)),
    ifReadable(getReadingProgress([workId]).then(([progress = null]) => progress)),
    ifReadable(getReadingTime(workId)),
    ifReadable(getBookRating(workId)),
    ifReadable(getMySharedReads(workId)),
    ifReadable(getFriendReaders(workId)),
  ]);
  const [ownedEdition, coverChoice, progress, readingTime, rating, sharedReads, friends] = extras;
  const known = { book, edition, status, wishlist, copies, review, history };
  const shared = { rating, sharedReads, friends };
  return { ...known, ownedEdition, coverChoice, progress, readingTime, ...shared };
}

function ifReadable<Data>(data: Promise<Data>): Promise<Data | undefined> {
  return data.catch(() => undefined);
}

async function getNewestEdition(copies: readonly OwnedCopy[]): Promise<Edition | null> {
  const editionId = copies.at(-1)?.editionId;
  return editionId ? getEdition(editionId) : null;
}

/** The neighbours on a shelf, loaded before the reader turns to them. */
export const bookPagePreloads = createPreloader((workId: string) => loadBookPage(workId), 120_000);

// What was loaded ahead is out of date once the reader has done something with that book.
onReadingStatus((workIds) => {
  for (const workId of workIds) void bookPagePreloads.take(workId);
});
