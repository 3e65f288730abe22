import { useLocalSearchParams, useNavigation } from "expo-router";
import { useEffect } from "react";

import { useStable } from "@/ui/hooks";

/** What links and other pages may give the tab. */
type HandedOver = {
  view?: string;
  friend?: string;
  join?: string;
};

interface Page {
  setParams: (params: HandedOver) => void;
}

/** Takes it out of the page's address, so that the same link works a second time. */
export function useHandedOver(take: (params: HandedOver) => void): void {
  const { view, friend, join } = useLocalSearchParams<HandedOver>();
  const page = useNavigation<Page>();
  const takeNewest = useStable(take);

  useEffect(() => {
    if (!view && !friend && !join) return;
    takeNewest({ view, friend, join });
    // When the tab opens with it, the navigator's first state comes after this effect and brings it back.
    const timer = setTimeout(() =>
      page.setParams({ view: undefined, friend: undefined, join: undefined }),
    );
    return () => clearTimeout(timer);
  }, [page, takeNewest, view, friend, join]);
}
