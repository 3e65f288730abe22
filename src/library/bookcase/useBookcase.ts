import { useEffect, useState } from "react";

import { type BookList, getBookListBooks } from "../bookLists";
import type { LibraryBook } from "../books";
import { getCollection, getFinished, getWishlist } from "../shelves";
import { SHELF_BOOK_LIMIT } from "./spineRules";

/** The places that have a shelf in the bookcase of all books, from top to bottom. */
const BOOKCASE_PLACES = ["reading", "collection", "wishlist", "finished"] as const;
type BookcasePlace = (typeof BOOKCASE_PLACES)[number];

/** One shelf of the bookcase of all books: that of a place, or that of a list. */
export type BookcaseShelf = { key: string; books: LibraryBook[] } & (
  { place: BookcasePlace; list?: undefined } | { place?: undefined; list: BookList }
);

interface BookcaseInputs {
  /** All books, as far as the tab has read them. Read again, they have the shelves read again too. */
  books: LibraryBook[];
  /** Nothing is read while it isn't. */
  isNeeded: boolean;
  lists: readonly BookList[] | undefined;
}

async function readPlaces(): Promise<Record<BookcasePlace, LibraryBook[]>> {
  const [collection, wishlist, finished] = await Promise.all([
    getCollection(null, 0),
    getWishlist(0),
    getFinished(0),
  ]);
  return { reading: [], collection, wishlist, finished };
}

async function readLists(lists: readonly BookList[]): Promise<ReadonlyMap<string, LibraryBook[]>> {
  const filled = lists.filter((list) => list.bookCount > 0);
  const books = await Promise.all(
    filled.map((list) => getBookListBooks(list.id, 0, SHELF_BOOK_LIMIT)),
  );
  return new Map(filled.map((list, place) => [list.id, books[place] ?? []]));
}

/** The shelves that hold books. Those read last stay while they are read again, or can't be. */
export function useBookcase({ books, isNeeded, lists }: BookcaseInputs) {
  const [places, setPlaces] = useState<Record<BookcasePlace, LibraryBook[]>>();
  const [listBooks, setListBooks] = useState<ReadonlyMap<string, LibraryBook[]>>(new Map());
  const [havePlacesFailed, setHavePlacesFailed] = useState(false);
  const [haveListsFailed, setHaveListsFailed] = useState(false);

  useEffect(() => {
    if (isNeeded) return keepNewest(readPlaces(), setPlaces, setHavePlacesFailed);
  }, [isNeeded, books]);

  useEffect(() => {
    if (isNeeded && lists) return keepNewest(readLists(lists), setListBooks, setHaveListsFailed);
  }, [isNeeded, lists]);

  const reading = books.filter((book) => book.status === "reading");
  const shelves: BookcaseShelf[] = [
    ...BOOKCASE_PLACES.map((place) => ({
      key: place,
      place,
      books: place === "reading" ? reading : (places?.[place] ?? []),
    })),
    ...(lists ?? []).map((list) => ({
      key: list.id,
      list,
      books: listBooks.get(list.id) ?? [],
    })),
  ];
  return {
    shelves: shelves.filter((shelf) => shelf.books.length > 0),
    isLoading: !places && !havePlacesFailed,
    hasFailed: havePlacesFailed || haveListsFailed,
  };
}

/** Hands over the answer unless a newer question was asked meanwhile. */
function keepNewest<Answer>(
  answer: Promise<Answer>,
  keep: (answer: Answer) => void,
  setHasFailed: (hasFailed: boolean) => void,
): () => void {
  let isNewest = true;
  answer.then(
    (books) => {
      if (!isNewest) return;
      keep(books);
      setHasFailed(false);
    },
    () => {
      if (isNewest) setHasFailed(true);
    },
  );
  return () => {
    isNewest = false;
  };
}
