import { useWidth } from "@/ui/hooks";
import { useColumnWidth } from "@/ui/layout";

import { getSlotWidth } from "./showcaseRules";

/**
 * How wide the slots of a showcase are, and what tells when their row is measured. Until then it is
 * taken to fill the page, so that what stands below doesn't move.
 */
export function useSlotWidth(maxWidth: number) {
  const [rowWidth, onLayout] = useWidth(useColumnWidth());
  return [getSlotWidth(rowWidth, maxWidth), onLayout] as const;
}
