import { useIsFocused } from "expo-router";
import { useEffect, useRef, useState } from "react";

import { useLatest, useStable } from "@/ui/hooks";

import { type BookList, getMyBookLists } from "../bookLists";
import { getFavoriteWorkIds } from "../favorites";
import { getReadingProgress, type ReadingProgress } from "../progress";
import {
  getLibraryCounts,
  getLibraryStats,
  type LibraryCounts,
  type LibraryStats,
} from "../shelves";
import {
  isFullPage,
  keepUnchanged,
  type PlaceBooks,
  type PlaceQuery,
  readNextPage,
  readPlacePage,
  readPlacePages,
} from "./placeBooks";

/** Books together with the question that they answer. */
interface LoadedPlace extends PlaceQuery, PlaceBooks {
  key: string;
  /** Of the place "finished". */
  stats: LibraryStats | null;
}

interface LibraryDetails {
  counts: LibraryCounts | null;
  progress: ReadonlyMap<string, ReadingProgress>;
  lists: BookList[] | null;
  favoriteIds: ReadonlySet<string>;
}

/** Why the books are being read: an update shows that it runs, since it follows a reader's change. */
type Reason = "return" | "pull" | "update";

/**
 * The books of the shown place, and what the tab tells about them. They are read each time the
 * reader comes back or asks for others; the last known ones stay until then.
 */
export function useLibraryBooks(place: PlaceQuery) {
  const key = JSON.stringify(place);

  const [knownPlaces, setKnownPlaces] = useState<ReadonlyMap<string, LoadedPlace>>(new Map());
  const [newest, setNewest] = useState<LoadedPlace>();
  const [details, setDetails] = useState<LibraryDetails>({
    counts: null,
    progress: new Map(),
    lists: null,
    favoriteIds: new Set(),
  });
  const [reason, setReason] = useState<Reason | null>(null);
  const [hasFailed, setHasFailed] = useState(false);
  const [nextPage, setNextPage] = useState<"loading" | "failed" | null>(null);
  const [loadCount, setLoadCount] = useState(0);

  const { begin, drop } = useLatest();
  const isStillShown = useRef<() => boolean>(() => false);

  // While a search or filter is being applied, what it is applied to stays.
  const loaded =
    knownPlaces.get(key) ?? (newest && isSamePlace(newest, place) ? newest : undefined);

  function keep(next: LoadedPlace) {
    setNewest(next);
    if (next.query === "") setKnownPlaces((known) => new Map(known).set(next.key, next));
  }

  const load = useStable(async (why: Reason) => {
    const isNewest = begin();
    isStillShown.current = isNewest;
    setNextPage(null);
    setHasFailed(false);
    setReason(why);

    const pageCount = newest?.key === key ? newest.pageCount : 1;
    const answer = await Promise.all([
      readPlacePages(place, pageCount),
      getLibraryCounts().catch(() => null),
      getReadingProgress().catch(() => null),
      place.place === "finished" ? getLibraryStats() : null,
    ]).catch(() => null);
    if (!isNewest()) return;

    setReason(null);
    if (answer) {
      const [read, counts, progress, stats] = answer;
      const books = keepUnchanged(loaded?.books ?? [], read.books);
      keep({ ...place, ...read, books, key, stats });
      setDetails((last) => ({
        ...last,
        counts: counts ?? last.counts,
        progress: progress ? new Map(progress.map((book) => [book.workId, book])) : last.progress,
      }));
      setLoadCount((count) => count + 1);
    } else {
      setHasFailed(true);
    }

    // The books don't wait for their marks. A list that is gone shows only here.
    const [lists, favoriteIds] = await Promise.all([
      getMyBookLists().catch(() => null),
      getFavoriteWorkIds().catch(() => null),
    ]);
    if (!isNewest()) return;
    setDetails((last) => ({
      ...last,
      lists: !lists || JSON.stringify(lists) === JSON.stringify(last.lists) ? last.lists : lists,
      favoriteIds: favoriteIds ? new Set(favoriteIds) : last.favoriteIds,
    }));
  });

  const isFocused = useIsFocused();
  useEffect(() => {
    if (!isFocused) return;
    void load("return");
    return drop;
  }, [isFocused, key, load, drop]);

  const loadMore = useStable(async () => {
    if (!loaded?.hasMore || loaded.key !== key || reason || nextPage === "loading") return;
    const isNewest = isStillShown.current;
    setNextPage("loading");
    const next = await readNextPage(place, loaded).catch(() => null);
    if (!isNewest()) return;

    setNextPage(next ? null : "failed");
    if (next) keep({ ...loaded, ...next });
  });

  /** At least so many books of the place, if it has them; null when it isn't shown any more. */
  const gather = useStable(async (wanted: number): Promise<PlaceBooks | null> => {
    if (loaded?.key !== key) return null;
    const isNewest = isStillShown.current;
    let gathered: PlaceBooks = loaded;
    while (gathered.hasMore && gathered.books.length < wanted && isNewest()) {
      gathered = await readNextPage(place, gathered);
    }
    return isNewest() ? gathered : null;
  });

  /** Reads on after the loaded books, whatever the tab shows by then. */
  function createPageReader() {
    const shown = loaded ?? place;
    let pageIndex = loaded?.pageCount ?? 0;
    return async () => {
      const books = await readPlacePage(shown, pageIndex);
      pageIndex += 1;
      return { books, hasMore: isFullPage(books) };
    };
  }

  return {
    ...details,
    /** Undefined until the place has been read. */
    loaded,
    loadCount,
    /** What is shown answers an earlier question. */
    isOutdated: loaded?.key !== key,
    hasFailed,
    isRefreshing: reason === "pull",
    isUpdating:
      loaded !== undefined && (reason === "update" || (reason !== null && loaded.key !== key)),
    nextPage,
    reload: load,
    loadMore,
    gather,
    createPageReader,
    setLists: (lists: BookList[]) => setDetails((last) => ({ ...last, lists })),
  };
}

function isSamePlace(one: PlaceQuery, other: PlaceQuery): boolean {
  return one.place === other.place && one.listId === other.listId;
}
