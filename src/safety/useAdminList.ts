import { router, useNavigation } from "expo-router";
import { useEffect, useState } from "react";

import { showTabStart } from "@/navigation/navigation";
import { useLoad, useStable } from "@/ui/hooks";

import { getIsAdmin } from "./reports";

/** Closes an admin page for a reader who turns out to be none. */
export function useSendAway(isIntruder: boolean): void {
  const navigation = useNavigation();
  useEffect(() => {
    if (!isIntruder) return;
    if (navigation.canGoBack()) router.back();
    else showTabStart("(profile)", "/profile");
  }, [isIntruder, navigation]);
}

/** What an admin page lists. It asks for the rights at every load; who has none is sent away. */
export function useAdminList<Item extends { id: string }>(
  read: () => Promise<Item[]>,
  keys: readonly unknown[],
) {
  const [isAdmin, setIsAdmin] = useState(false);
  const [emptiedCount, setEmptiedCount] = useState(0);
  const load = useLoad(
    async () => {
      const hasRights = await getIsAdmin();
      if (hasRights) setIsAdmin(true);
      return hasRights ? read() : null;
    },
    keys,
    { on: "focus", refresh: String(emptiedCount) },
  );

  useSendAway(load.data === null);

  return {
    ...load,
    isAdmin,
    items: load.data ?? undefined,
    removeItem: useStable((id: string) => {
      load.update((items) => items?.filter((item) => item.id !== id) ?? null);
      // A long list comes in part: the rest may still wait.
      if (load.data?.length === 1) setEmptiedCount(emptiedCount + 1);
    }),
  };
}
