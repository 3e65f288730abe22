import { useTextRoom } from "@/ui/displayPreferences";
import { getCoverColumns, useColumnWidth } from "@/ui/layout";
import { Spacing } from "@/ui/theme";

export const COMPACT_COVER_MIN_WIDTH = 72;
const COVER_MIN_WIDTH = 96;

export interface LibraryGridLayout {
  columns: number;
  gap: number;
  coverWidth: number;
}

/** How covers stand in a grid; without a width of its own the grid fills a page's column. */
export function useLibraryGridLayout(width?: number, isCompact = false): LibraryGridLayout {
  const textRoom = useTextRoom();
  const columnWidth = useColumnWidth();

  const contentWidth = width ?? columnWidth;
  const gap = isCompact ? Spacing.two : Spacing.three;
  const minWidth = isCompact ? COMPACT_COVER_MIN_WIDTH : COVER_MIN_WIDTH * textRoom;
  const columns = getCoverColumns({ contentWidth, gap, minWidth, isCompact });
  return { columns, gap, coverWidth: Math.floor((contentWidth - gap * (columns - 1)) / columns) };
}
