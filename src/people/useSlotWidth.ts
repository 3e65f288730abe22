import { useWidth } from "@/ui/hooks";
import { useTabContentWidth } from "@/ui/layout";
import { MaxContentWidth, Spacing } from "@/ui/theme";

import { getSlotWidth } from "./showcaseRules";

/**
 * How wide the slots of a showcase are, and what tells when their row is measured. Until then it is
 * taken to fill the page, so that what stands below doesn't move.
 */
export function useSlotWidth(maxWidth: number) {
  const pageWidth = Math.min(useTabContentWidth(), MaxContentWidth) - 2 * Spacing.three;
  const [rowWidth, onLayout] = useWidth(pageWidth);
  return [getSlotWidth(rowWidth, maxWidth), onLayout] as const;
}
