import { useFocusEffect } from "expo-router";
import { useCallback, useEffect, useState } from "react";
import type { ViewToken } from "react-native";

import { useStore } from "@/backend/store";
import { whenSaved } from "@/backend/writes";
import { useStable } from "@/ui/hooks";
import { onForeground } from "@/ui/returns";

import { getDiscoverSessionPage, markDiscoverSeen, startDiscoverSession } from "./feed";
import type { DiscoverCardGroup } from "./feedCards";
import { getDiscoverFailure } from "./feedRecords";
import { createSeenBatcher } from "./seenBatcher";
import { createSessionFeed } from "./sessionFeed";
import { getOpenLibraryTrending } from "./trendingBooks";

/** What counts as seen: half of the screen, or all of the card, for longer than it takes to pass by. */
export const FEED_VIEWABILITY = { minimumViewTime: 600, viewAreaCoveragePercentThreshold: 50 };

function createFeed() {
  const feed = createSessionFeed({
    start: startDiscoverSession,
    readPage: getDiscoverSessionPage,
    readTrending: getOpenLibraryTrending,
  });
  const seen = createSeenBatcher({
    send: markDiscoverSeen,
    // What isn't reported is only shown once more another day: nothing to bother the reader with.
    onError: (error) => {
      if (getDiscoverFailure(error) === "expired") feed.expire();
    },
  });
  return { feed, seen };
}

/** A reader's feed, read again whenever they come back to it. `isShown` says whether it is covered. */
export function useSessionFeed(userId: string | null, isShown: boolean) {
  const [{ feed, seen }] = useState(createFeed);
  const snapshot = useStore(feed);
  const sessionId = snapshot.session?.id ?? null;

  useEffect(() => {
    if (userId) void feed.refresh();
    return () => {
      feed.clear();
      seen.setSession(null);
    };
  }, [feed, seen, userId]);
  useEffect(() => seen.setSession(sessionId), [seen, sessionId]);

  const comeBack = useCallback(async () => {
    await feed.revalidate();
    // Yesterday's feed has ended, or the first try failed: who comes back wants today's.
    const { session, failure } = feed.get();
    if (!session && failure) await feed.refresh();
  }, [feed]);
  useFocusEffect(
    useCallback(() => {
      void comeBack();
      const stopListening = [whenSaved(comeBack), onForeground(() => void comeBack())];
      return () => stopListening.forEach((stop) => stop());
    }, [comeBack]),
  );

  const onViewableItemsChanged = useStable(
    ({ viewableItems }: { viewableItems: ViewToken<DiscoverCardGroup>[] }) => {
      if (!isShown) return;
      const cards = viewableItems.map(({ item }) => item.card);
      seen.observe(
        cards.flatMap(({ kind, workId }) => (workId && kind !== "ol_trending" ? workId : [])),
      );
    },
  );
  return { ...snapshot, feed, onViewableItemsChanged };
}
