// How books stand in a bookcase, in layout points. A book looks the same each time, on every device.

const SPINE_MIN_WIDTH = 16;
const SPINE_MAX_WIDTH = 44;
const DEFAULT_PAGE_COUNT = 300;

const SPINE_MIN_HEIGHT = 120;
export const SPINE_MAX_HEIGHT = 140;

export const LEAN_DEGREES = 9;

/** The most books on one shelf of those that scroll sideways. */
export const SHELF_BOOK_LIMIT = 24;
/** Of covers that stand on a shelf. */
export const SHELF_COVER_WIDTH = 88;

/** An unsigned number of 32 bits. */
export function hashId(id: string): number {
  let hash = 0;
  for (let place = 0; place < id.length; place++) {
    hash = (Math.imul(hash, 31) + id.charCodeAt(place)) >>> 0;
  }
  return hash;
}

export function getSpineWidth(pageCount: number | null | undefined): number {
  const pages = pageCount && pageCount > 0 ? pageCount : DEFAULT_PAGE_COUNT;
  return Math.min(SPINE_MAX_WIDTH, Math.max(SPINE_MIN_WIDTH, Math.round(12 + pages / 25)));
}

export function getSpineHeight(workId: string): number {
  // The prefix keeps books of one height from sharing their colour too.
  return (
    SPINE_MIN_HEIGHT + (hashId(`height:${workId}`) % (SPINE_MAX_HEIGHT - SPINE_MIN_HEIGHT + 1))
  );
}

export function getSpineColorIndex(workId: string, colorCount: number): number {
  return colorCount > 0 ? hashId(workId) % colorCount : 0;
}

/** The room beside a spine that leans. */
export function getLeanGap(height: number, degrees = LEAN_DEGREES): number {
  return Math.ceil(height * Math.sin((degrees * Math.PI) / 180));
}

interface Shelving {
  widths: readonly number[];
  heights: readonly number[];
  shelfWidth: number;
  gap: number;
}

/** Fills shelf after shelf in the given order; each shelf lists the places of its books. */
export function packShelves({ widths, heights, shelfWidth, gap }: Shelving): number[][] {
  const tallest = heights.reduce((highest, height) => Math.max(highest, height), 0);
  // Kept free on every shelf, since the last book of a shelf leans.
  const room = shelfWidth - getLeanGap(tallest);

  const shelves: number[][] = [];
  let shelf: number[] = [];
  let used = 0;
  widths.forEach((width, place) => {
    if (shelf.length > 0 && used + gap + width > room) {
      shelves.push(shelf);
      shelf = [];
      used = 0;
    }
    used += width + (shelf.length > 0 ? gap : 0);
    shelf.push(place);
  });
  return shelf.length > 0 ? [...shelves, shelf] : shelves;
}
