import { useMemo } from "react";

import { useTranslation } from "@/backend/i18n";
import { useDebounced, useLoad } from "@/ui/hooks";
import { useThisYear, useToday } from "@/ui/now";

import type { ReadingStats, ReadingTogetherStats, YearBook } from "../records";
import { getReadingStats, getReadingTogether, getYearBooks } from "../stats";
import { useKept } from "./useKept";

/** How long a year's figures wait for the rest of its page, which then comes in one piece. */
const PATIENCE_MS = 600;

export interface ReadingYear {
  stats: ReadingStats;
  /** What else the page shows as far as it could be read. */
  books?: readonly YearBook[];
  /** On another reader's page, what the signed-in one read in the same year. */
  myBooks?: readonly YearBook[];
  together?: ReadingTogetherStats;
  /** The year before, when the reader has one. */
  earlier?: ReadingStats;
}

/**
 * A year of a reader, or of the signed-in one without `userId`. Without `year` it is the present one. All
 * that its page needs is asked for at once, and the year before stays until the new one is there.
 */
export function useReadingYear(userId: string | undefined, year: number | undefined) {
  const { t, i18n } = useTranslation();
  // On a page that is open at midnight on New Year's Eve, all of it turns to the new year.
  const thisYear = useThisYear();
  const askedYear = year ?? thisYear;
  const keys = [userId, askedYear];
  // Reading habits are told up to today.
  const options = { refresh: `${i18n.language} ${useToday()}` };
  const stats = useLoad(
    async () => {
      const answer = await getReadingStats(userId, year);
      // One's own are never hidden.
      if (!answer && !userId) throw new Error(t("common.genericError"));
      return answer;
    },
    keys,
    options,
  );
  const books = useLoad(() => getYearBooks(userId, year), keys, options);
  const myBooks = useLoad(async () => userId && getYearBooks(undefined, year), keys, options);
  const together = useLoad(() => getReadingTogether(userId, year), keys, options);
  const earlier = useLoad(() => getReadingStats(userId, askedYear - 1), keys, options);

  const others = [books, myBooks, together, earlier];
  const isWhole = others.every(({ isLoading }) => !isLoading);
  const hasWaited = useDebounced(stats.data, PATIENCE_MS) === stats.data;
  const isReady = Boolean(stats.data) && (isWhole || hasWaited);
  const loaded = useMemo((): ReadingYear | undefined => {
    if (!isReady || !stats.data) return undefined;
    const hasEarlier = stats.data.years.includes(stats.data.year - 1);
    return {
      stats: stats.data,
      books: books.data,
      myBooks: myBooks.data || undefined,
      together: together.data ?? undefined,
      earlier: (hasEarlier && earlier.data) || undefined,
    };
  }, [isReady, stats.data, books.data, myBooks.data, together.data, earlier.data]);

  return {
    /** The last one that was read; while `isSwitching`, that is still another year. */
    shown: useKept(loaded),
    isSwitching: !loaded,
    isHidden: stats.data === null,
    /** Why the year couldn't be read; one that was read before stays. */
    error: stats.isLoading ? null : stats.error,
    /** Reads the year's figures again, as after a change of its goal. */
    reload: stats.reload,
    /** Reads everything again, for whoever saw it fail: what goes with the figures may be missing, too. */
    retry: () => [stats, ...others].forEach(({ reload }) => void reload()),
  };
}
