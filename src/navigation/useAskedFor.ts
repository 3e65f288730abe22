import { useLocalSearchParams } from "expo-router";
import { useState } from "react";

import { useHandedOver } from "./useHandedOver";

/**
 * Whether a part of the page stands open that a link can ask for with "1" in this parameter, also while
 * the page is open already.
 */
export function useAskedFor(parameter: string) {
  const [isOpen, setIsOpen] = useState(useLocalSearchParams()[parameter] === "1");
  useHandedOver([parameter], (given) => {
    if (given[parameter] === "1") setIsOpen(true);
  });
  return [isOpen, setIsOpen] as const;
}
