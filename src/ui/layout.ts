import { useWindowDimensions } from "react-native";

import { MaxContentWidth, Spacing } from "./theme";

/** The width that a page inside the tabs can use: the tab bar lies below it, not beside it. */
export function useTabContentWidth(): number {
  return useWindowDimensions().width;
}

/** The width between the edges of a page's column. */
export function useColumnWidth(): number {
  return Math.min(useTabContentWidth(), MaxContentWidth) - 2 * Spacing.three;
}

interface CoverGrid {
  contentWidth: number;
  gap: number;
  /** The narrowest that a cover may be. */
  minWidth: number;
  isCompact: boolean;
}

/** How many covers stand side by side. */
export function getCoverColumns({ contentWidth, gap, minWidth, isCompact }: CoverGrid): number {
  const countThatFit = (width: number) => Math.floor((contentWidth + gap) / (width + gap));
  const most = isCompact ? Math.max(8, countThatFit(120)) : 5;
  return Math.max(1, Math.min(most, countThatFit(minWidth)));
}
