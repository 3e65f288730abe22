import { useState } from "react";

import { useTranslation } from "@/backend/i18n";
import { usePagedList } from "@/ui/hooks";

import type { LibraryBook } from "./books";
import { keepUnchanged, type PlaceQuery, readPlaceBooks } from "./placeBooks";
import type { ShelfOrder } from "./shelfOrder";
import { LIBRARY_PAGE_SIZE } from "./shelves";

/** Books together with the question that they answer. */
export interface PlaceBooks extends PlaceQuery, ShelfOrder {}

/** By question. The books read last come last. */
type KnownPlaces = ReadonlyMap<string, PlaceBooks>;

function keepPlace(known: KnownPlaces, key: string, read: PlaceBooks): KnownPlaces {
  // Of all searches only the newest is worth its room.
  const others = [...known].filter(([otherKey, { query }]) => otherKey !== key && query === "");
  return new Map([...others, [key, read]]);
}

function isSamePlace(one: PlaceQuery, other: PlaceQuery): boolean {
  return one.place === other.place && one.listId === other.listId;
}

/**
 * The reader's books in a place, page by page. A place that was shown before shows its last known books
 * at once, and while a search, filter or order is being applied, what it is applied to stays.
 */
export function usePlaceBooks(place: PlaceQuery) {
  const { t } = useTranslation();
  const [known, setKnown] = useState<KnownPlaces>(new Map());
  const key = JSON.stringify(place);
  const answer = known.get(key);
  const newest = [...known.values()].at(-1);
  const shown = answer ?? (newest && isSamePlace(newest, place) ? newest : undefined);

  const list = usePagedList<LibraryBook>(
    async (loaded) => {
      // Read again, all that is shown comes at once.
      const shownPages = Math.ceil((answer?.books.length ?? 0) / LIBRARY_PAGE_SIZE);
      const pageCount = loaded.length === 0 ? Math.max(1, shownPages) : 1;
      const { books, hasMore } = await readPlaceBooks(place, loaded.length, pageCount);
      return { items: keepUnchanged(shown?.books ?? [], books), hasMore };
    },
    (book) => book.workId,
    [place],
    { on: "focus", fallback: t("library.loadBooksFailed") },
  );
  const { items, hasMore } = list;
  if (items && items !== answer?.books) {
    setKnown(keepPlace(known, key, { ...place, books: items, hasMore }));
  }

  return {
    ...list,
    items: shown?.books,
    /** Undefined until there are books to show for this place. */
    shown,
    /** What is shown answers an earlier question. */
    isOutdated: !answer,
    /** The place has been read since the reader came to it. */
    isFresh: items !== undefined,
  };
}
