import type { LibraryBook } from "@/library/books";
import { getReadingPercents, type ReadingPercents } from "@/library/progress";
import { getCollection, getCurrentlyReading, getFinished } from "@/library/shelves";

import { getUserReviews, type Profile } from "./profiles";
import { getBooksInCommon, getFavoriteBooks } from "./showcase";

/** The books that a profile shows of a shelf; the rest has a page of its own. */
const STRIP_LIMIT = 12;

/** Everything below a profile's head, as far as its viewer may see it. */
export async function getProfileContent(profile: Profile) {
  const { id, isMe, canSeeActivity, canSeeFinished, canSeeReviews, canSeeShelves } = profile;
  const none: LibraryBook[] = [];
  // Readers know their own shelves from the Books tab.
  const hasFinished = canSeeFinished && !isMe;
  const hasShelves = canSeeShelves && !isMe;

  const [reading, finished, collection, reviews, showcase, inCommon] = await Promise.all([
    canSeeActivity ? getCurrentlyReading(id) : none,
    hasFinished ? getFinished(0, id) : none,
    hasShelves ? getCollection(null, 0, id) : none,
    canSeeReviews ? getUserReviews(id) : [],
    canSeeFinished ? getFavoriteBooks(id) : [],
    hasFinished || hasShelves ? getBooksInCommon(id) : { books: [], totalCount: 0 },
  ]);

  return {
    reading,
    readingPercents: isMe ? await readMyPercents(reading) : {},
    finished: finished.slice(0, STRIP_LIMIT),
    collection: collection.slice(0, STRIP_LIMIT),
    reviews,
    showcase,
    inCommon,
  };
}

/** Without them the books are only shown without their bars. */
async function readMyPercents(books: readonly LibraryBook[]): Promise<ReadingPercents> {
  return getReadingPercents(books.map((book) => book.workId)).catch(() => ({}));
}
