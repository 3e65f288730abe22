import { useEffect, useState } from "react";

import { useTranslation } from "@/backend/i18n";
import { getMySharedReads } from "@/rafts/sharedReads";
import { useKeptYear } from "@/stats/keptYear";
import { getReadingStats } from "@/stats/stats";
import { useLatest, useLoad, useStable, useWaitForPart } from "@/ui/hooks";
import { useToday } from "@/ui/now";

import { getMyBookLists } from "../bookLists";
import { getFavoriteWorkIds } from "../favorites";
import { createPageReader, type PlaceQuery } from "../placeBooks";
import { getReadingProgress } from "../progress";
import { extendShelfOrder, type ShelfOrder } from "../shelfOrder";
import { getLibraryCounts, getLibraryStats } from "../shelves";
import { usePlaceBooks } from "../usePlaceBooks";

export type LibraryBooks = ReturnType<typeof useLibraryBooks>;

/** The books of the shown place, and what the tab tells about them. */
export function useLibraryBooks(readerId: string, place: PlaceQuery, isCardAwaited: boolean) {
  const { t } = useTranslation();
  const books = usePlaceBooks(place);

  // Each keeps its last good answer, and none holds up the books.
  const facts = { on: "focus", refresh: `${place.place} ${place.listId}` } as const;
  const counts = useLoad(getLibraryCounts, [], facts);
  const progress = useLoad(getReadingProgress, [], facts);
  const lists = useLoad(getMyBookLists, [], {
    ...facts,
    fallback: t("library.lists.loadFailed"),
  });
  const favorites = useLoad(getFavoriteWorkIds, [], facts);
  const sharedReads = useLoad(() => getMySharedReads(), [], facts);
  const upToToday = { on: "focus", refresh: useToday() } as const;
  const year = useLoad(() => getReadingStats(), [], upToToday);
  const stats = useLoad(
    async () => (place.place === "finished" ? getLibraryStats() : null),
    [place.place],
    upToToday,
  );

  // The goal has its line above the books, and so may a card. Where this device doesn't know them yet, the
  // books wait a moment for them: coming later, they would push them down.
  const myYear = useKeptYear(readerId, year.data);
  const isGoalAwaited = myYear === undefined && year.error === null;
  const isWaiting = useWaitForPart(isGoalAwaited || isCardAwaited, books.shown !== undefined);

  const [reloading, setReloading] = useState<"pull" | "change" | null>(null);
  const reload = useStable(async (why: "pull" | "change") => {
    setReloading(why);
    await Promise.all(
      [books, counts, progress, lists, favorites, sharedReads, year, stats].map((load) =>
        load.reload(),
      ),
    );
    setReloading(null);
  });

  const { begin, drop } = useLatest();
  const key = JSON.stringify(place);
  useEffect(() => drop, [key, drop]);

  /** At least so many of the asked books, if there are any; null once others are asked for. */
  const gather = useStable(async (wanted: number): Promise<ShelfOrder | null> => {
    const { shown } = books;
    const isStillShown = begin();
    // Books that are just being sorted or searched anew are read from the first on.
    let gathered: ShelfOrder = shown && !books.isOutdated ? shown : { books: [], hasMore: true };
    const readNext = createPageReader(place, gathered.books.length);
    while (gathered.hasMore && gathered.books.length < wanted && isStillShown()) {
      gathered = extendShelfOrder(gathered, await readNext());
    }
    return isStillShown() ? gathered : null;
  });

  const hasFailed = (books.error ?? stats.error) !== null && reloading === null;
  return {
    ...books,
    shown: isWaiting ? undefined : books.shown,
    hasFailed,
    isRefreshing: reloading === "pull",
    isUpdating:
      books.shown !== undefined && (reloading === "change" || (books.isOutdated && !hasFailed)),
    counts: counts.data,
    progress: new Map(progress.data?.map((reached) => [reached.workId, reached])),
    favoriteIds: new Set(favorites.data),
    lists,
    sharedReads: sharedReads.data ?? [],
    /** With the reader's goal. */
    myYear,
    stats: stats.data,
    reload,
    gather,
  };
}
