import { useEffect, useState } from "react";

import { addSignOutTask } from "@/account/signOut";
import { createSetting } from "@/backend/store";

import { parseReadingStats } from "./parsing";
import type { ReadingStats } from "./records";

interface KeptYear {
  readerId: string;
  stats: ReadingStats;
}

const keptYear = createSetting<KeptYear | null>("quillmere.my-year", parseKeptYear, null);

// The next reader on this phone must not see it.
addSignOutTask(() => Promise.resolve(keptYear.set(null)));

/**
 * The reader's year, and until it is read the one that was read last on this device. With it the goal line
 * has its place as soon as the app opens: coming after the books, it would push them down.
 */
export function useKeptYear(
  readerId: string,
  read: ReadingStats | null | undefined,
): ReadingStats | null {
  const [last] = useState(keptYear.get);
  useEffect(() => {
    if (read) keptYear.set({ readerId, stats: read });
  }, [readerId, read]);

  if (read) return read;
  const isCurrent = last?.readerId === readerId && last.stats.year === new Date().getFullYear();
  return isCurrent ? last.stats : null;
}

function parseKeptYear(stored: string): KeptYear | null {
  try {
    const { readerId, stats } = JSON.parse(stored) as Record<string, unknown>;
    const year = parseReadingStats(stats);
    return typeof readerId === "string" && year ? { readerId, stats: year } : null;
  } catch {
    return null;
  }
}
