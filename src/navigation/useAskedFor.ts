import { useLocalSearchParams, useNavigation } from "expo-router";
import { useEffect, useState } from "react";

interface Page {
  setParams: (params: Record<string, undefined>) => void;
}

/**
 * Whether a part of the page stands open that a link can ask for with "1" in this parameter, also while
 * the page is open already.
 */
export function useAskedFor(parameter: string) {
  const page: Page = useNavigation();
  const isAskedFor = useLocalSearchParams()[parameter] === "1";
  const [isOpen, setIsOpen] = useState(isAskedFor);
  const [wasAskedFor, setWasAskedFor] = useState(isAskedFor);
  if (isAskedFor !== wasAskedFor) {
    setWasAskedFor(isAskedFor);
    if (isAskedFor) setIsOpen(true);
  }
  useEffect(() => {
    if (!isAskedFor) return;
    // Coming back to the page must not ask again. The navigator's first state comes after this effect.
    const timer = setTimeout(() => page.setParams({ [parameter]: undefined }));
    return () => clearTimeout(timer);
  }, [page, parameter, isAskedFor]);
  return [isOpen, setIsOpen] as const;
}
