import { SHELF_BOOK_LIMIT } from "@/library/bookcase/spineRules";
import { getBookList, getBookListBooks } from "@/library/bookLists";
import type { LibraryBook } from "@/library/books";
import { getReadingPercents, type ReadingPercents } from "@/library/progress";
import { getCollection, getCurrentlyReading, getFinished } from "@/library/shelves";

import { getUserReviews, type Profile } from "./profiles";
import { getBooksInCommon, getFavoriteBooks } from "./showcase";

/** The books that a profile shows of a shelf; the rest has a page of its own. */
const STRIP_LIMIT = 12;

/** Whose profile it is, and what of it the signed-in reader may see. */
export type ProfileAccess = Pick<
  Profile,
  "id" | "isMe" | "canSeeActivity" | "canSeeFinished" | "canSeeReviews" | "canSeeShelves"
>;

/** Readers see all of their own profile. */
export function toOwnAccess(id: string): ProfileAccess {
  return {
    id,
    isMe: true,
    canSeeActivity: true,
    canSeeFinished: true,
    canSeeReviews: true,
    canSeeShelves: true,
  };
}

/** The books and reviews of a profile, as far as its viewer may see them. */
export async function getProfileContent(access: ProfileAccess) {
  const { id, isMe, canSeeActivity, canSeeFinished, canSeeReviews, canSeeShelves } = access;
  const none: LibraryBook[] = [];
  // Readers know their own shelves from the Books tab.
  const hasFinished = canSeeFinished && !isMe;
  const hasShelves = canSeeShelves && !isMe;

  const [{ reading, readingPercents }, finished, collection, reviews, showcase, inCommon] =
    await Promise.all([
      canSeeActivity ? readCurrentBooks(id, isMe) : { reading: none, readingPercents: {} },
      hasFinished ? getFinished(0, id) : none,
      hasShelves ? getCollection(null, 0, id) : none,
      canSeeReviews ? getUserReviews(id) : [],
      canSeeFinished ? getFavoriteBooks(id) : [],
      hasFinished || hasShelves ? getBooksInCommon(id) : { books: [], totalCount: 0 },
    ]);

  return {
    reading,
    readingPercents,
    finished: finished.slice(0, STRIP_LIMIT),
    collection: collection.slice(0, STRIP_LIMIT),
    reviews,
    showcase,
    inCommon,
  };
}

/** One's own books show how far one is. Without that they are only shown without their bars. */
async function readCurrentBooks(userId: string, isMe: boolean) {
  const reading = await getCurrentlyReading(userId);
  const workIds = reading.map((book) => book.workId);
  const readingPercents: ReadingPercents = isMe
    ? await getReadingPercents(workIds).catch(() => ({}))
    : {};
  return { reading, readingPercents };
}

/** The list that a reader chose for their profile; null when it is empty or not shared. */
export async function getFeaturedList(listId: string) {
  const reading = getBookListBooks(listId, 0, SHELF_BOOK_LIMIT);
  // They are refused once the list isn't shared any more, which is no failure.
  reading.catch(() => undefined);
  const list = await getBookList(listId);
  const books = list ? await reading : [];
  return list && books.length > 0 ? { ...list, books } : null;
}

export type FeaturedBookList = NonNullable<Awaited<ReturnType<typeof getFeaturedList>>>;
