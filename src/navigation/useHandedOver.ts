import { useLocalSearchParams, useNavigation } from "expo-router";
import { useEffect } from "react";

import { useStable } from "@/ui/hooks";

interface Page {
  setParams: (params: Record<string, undefined>) => void;
}

/**
 * Hands over what links and other pages gave the page under these names, also while it is open already. It is taken
 * out of the page's address, so that the same link works a second time, and coming back doesn't ask again.
 */
export function useHandedOver<Name extends string>(
  names: readonly Name[],
  take: (given: { [Given in Name]?: string }) => void,
): void {
  const page: Page = useNavigation();
  const params = useLocalSearchParams<Record<string, string>>();
  const given = Object.fromEntries(
    names.flatMap((name) => (params[name] ? [[name, params[name]]] : [])),
  ) as { [Given in Name]?: string };
  const key = JSON.stringify(given);
  const takeNewest = useStable(() => take(given));
  const forget = useStable(() =>
    page.setParams(Object.fromEntries(names.map((name) => [name, undefined]))),
  );

  useEffect(() => {
    if (key === "{}") return;
    takeNewest();
    // When the page opens with it, the navigator's first state comes after this effect and brings it back.
    const timer = setTimeout(forget);
    return () => clearTimeout(timer);
  }, [key, takeNewest, forget]);
}
