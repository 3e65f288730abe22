import { useEffect, useState } from "react";

import { isSupabaseConfigured } from "@/backend/client";
import { onForeground } from "@/ui/returns";

/** What a tab's badge counts. One object for good, made outside the components. */
export interface BadgeCounter {
  read: () => Promise<number>;
  everyMs: number;
  /** Buses whose news mean that the count may be another. */
  changes: readonly ((listener: () => void) => () => void)[];
}

/**
 * How many things wait for the reader. Read again and again, and whenever the app comes back to the
 * front or one of the buses has news. A read that fails leaves the count as it was.
 */
export function useBadgeCount({ read, everyMs, changes }: BadgeCounter, userId: string | null) {
  const [latest, setLatest] = useState<{ userId: string; count: number } | null>(null);

  useEffect(() => {
    if (!userId || !isSupabaseConfigured) return;

    let isCurrent = true;
    const readCount = () => {
      read().then(
        (count) => {
          if (isCurrent) setLatest({ userId, count });
        },
        // The next read may go better; nobody waits for this one.
        () => undefined,
      );
    };
    readCount();
    const timer = setInterval(readCount, everyMs);
    const unsubscribers = [onForeground, ...changes].map((subscribe) => subscribe(readCount));

    return () => {
      isCurrent = false;
      clearInterval(timer);
      unsubscribers.forEach((unsubscribe) => unsubscribe());
    };
  }, [read, everyMs, changes, userId]);

  // A count belongs to the reader for whom it was read.
  return latest && latest.userId === userId ? latest.count : 0;
}
