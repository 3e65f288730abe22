import { useTabContentWidth } from "@/ui/layout";

const WIDE_BREAKPOINT = 900;

/** The widest column of a page with two. */
export const WIDE_MAX_WIDTH = 1040;
/** The left of the two. */
export const RAIL_WIDTH = 320;

/** Whether the page has room for two columns, and how large its cover is. */
export function useBookLayout() {
  const isWide = useTabContentWidth() >= WIDE_BREAKPOINT;
  return { isWide, coverWidth: isWide ? 220 : 112 };
}
