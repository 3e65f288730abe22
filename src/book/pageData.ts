import { dataOf, ifReadable, requireUserId, rowsAs } from "@/backend/calls";
import { supabase } from "@/backend/client";
import { type Book, BOOK_COLUMNS, toBook } from "@/catalog/books";
import { type Edition, EDITION_COLUMNS, getEdition, toEdition } from "@/catalog/editions";
import { COVER_CHOICE_COLUMNS, type CoverChoice, toCoverChoice } from "@/contributions/coverChoice";
import { COPY_COLUMNS, orderCopies, type OwnedCopy, toOwnedCopy } from "@/library/copies";
import { getReadingProgress, type ReadingProgress } from "@/library/progress";
import {
  orderReadings,
  type Reading,
  READING_COLUMNS,
  type ReadingRow,
  toReading,
} from "@/library/readings";
import { onReadingStatus, type ReadingStatus, toReadingStatus } from "@/library/readingStatus";
import {
  type BookRating,
  getBookRating,
  MY_REVIEW_COLUMNS,
  type MyReview,
  toMyReview,
} from "@/library/reviews";
import { toWishlistEntry, WISHLIST_COLUMNS, type WishlistEntry } from "@/library/wishlist";
import type { SharedReadSummary } from "@/rafts/records";
import { getMySharedReads } from "@/rafts/sharedReads";

import { type FriendReader, getFriendReaders } from "./friendReaders";
import { createPreloader } from "./preloader";
import { getReadingTime, type ReadingTime } from "./progress/readingTime";
import { runningTimer } from "./progress/runningTimer";

/**
 * What the book page shows of a work, and of the reader's own dealings with it. Read together, so that
 * nothing moves once the page is there. It can do without the last five: they are missing when they
 * couldn't be read.
 */
export interface BookPageData extends MyBook {
  /** The edition that the page was opened for. */
  edition: Edition | null;
  /** How far the reader is; null when they aren't reading the book. */
  progress?: ReadingProgress | null;
  readingTime?: ReadingTime | null;
  rating?: BookRating;
  /** With whom the reader reads the book, or could. */
  sharedReads?: SharedReadSummary[];
  friends?: FriendReader[];
}

/** A work, and all that the reader has noted about it. */
interface MyBook {
  book: Book;
  status: ReadingStatus;
  wishlist: WishlistEntry | null;
  /** The oldest first. */
  copies: OwnedCopy[];
  review: MyReview | null;
  /** The newest read first. */
  history: Reading[];
  /** Of the newest copy. */
  ownedEdition: Edition | null;
  coverChoice: CoverChoice | null;
  isFavorite: boolean;
}

const MY_BOOK_COLUMNS = `${BOOK_COLUMNS},user_books(status),wishlist_items(${WISHLIST_COLUMNS}),
  owned_copies(${COPY_COLUMNS},editions(${EDITION_COLUMNS})),reviews(${MY_REVIEW_COLUMNS}),
  readings(${READING_COLUMNS}),work_cover_choices(${COVER_CHOICE_COLUMNS}),book_favorites(work_id)` as const;

export async function loadBookPage(workId: string, editionId?: string): Promise<BookPageData> {
  // Asked before the rest: a browser sends only some requests at a time.
  const userId = await requireUserId();
  const [myBook, edition, progress, readingTime, rating, sharedReads, friends] = await Promise.all([
    getMyBook(workId, userId),
    editionId ? getEdition(editionId) : null,
    ifReadable(async () => (await getReadingProgress([workId]))[0] ?? null),
    ifReadable(() => getReadingTime(workId)),
    ifReadable(() => getBookRating(workId)),
    ifReadable(() => getMySharedReads(workId)),
    ifReadable(() => getFriendReaders(workId)),
  ]);
  return { ...myBook, edition, progress, readingTime, rating, sharedReads, friends };
}

/** In one question: each would take as long as the whole. */
async function getMyBook(workId: string, userId: string): Promise<MyBook> {
  const works = supabase
    .from("works")
    .select(MY_BOOK_COLUMNS)
    .eq("id", workId)
    .eq("user_books.user_id", userId)
    .eq("wishlist_items.user_id", userId)
    .eq("owned_copies.user_id", userId)
    .eq("reviews.user_id", userId)
    .eq("readings.user_id", userId)
    .eq("work_cover_choices.user_id", userId)
    .eq("book_favorites.user_id", userId);
  const work = dataOf(await orderReadings(orderCopies(works, "owned_copies"), "readings").single());
  const [wish] = work.wishlist_items;
  const [review] = work.reviews;
  const [choice] = work.work_cover_choices;
  const ownedEdition = work.owned_copies.at(-1)?.editions;
  return {
    book: toBook(work),
    status: toReadingStatus(work.user_books[0]?.status),
    wishlist: wish ? toWishlistEntry(wish) : null,
    copies: work.owned_copies.map(toOwnedCopy),
    review: review ? toMyReview(review) : null,
    history: rowsAs<ReadingRow>(work.readings).map(toReading),
    ownedEdition: ownedEdition ? toEdition(ownedEdition) : null,
    coverChoice: choice ? toCoverChoice(choice) : null,
    isFavorite: work.book_favorites.length > 0,
  };
}

/** The neighbours on a shelf, loaded before the reader turns to them. */
export const bookPagePreloads = createPreloader((workId: string) => loadBookPage(workId), 120_000);

// What was loaded ahead is out of date once the reader has done something with that book.
onReadingStatus((workIds) => {
  for (const workId of workIds) void bookPagePreloads.take(workId);
});
// The timer may have been another book's before.
runningTimer.subscribe(bookPagePreloads.clear);
