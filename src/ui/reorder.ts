/** A new list with the item at `from` put at `to`, or the same items when there is none. */
export function moveItem<Item>(items: readonly Item[], from: number, to: number): Item[] {
  const moved = [...items];
  if (from < 0 || from >= items.length) return moved;
  const taken = moved.splice(from, 1);
  moved.splice(clamp(to, 0, moved.length), 0, ...taken);
  return moved;
}

/** Moves the chosen items to one end; their order, and that of the others, stays. */
export function moveToEdge<Item>(
  items: readonly Item[],
  isChosen: (item: Item) => boolean,
  edge: "top" | "bottom",
): Item[] {
  const chosen = items.filter(isChosen);
  const others = items.filter((item) => !isChosen(item));
  return edge === "top" ? [...chosen, ...others] : [...others, ...chosen];
}

/** The place that a reader typed, counted from 0; null when it is none. */
export function placeFromNumber(text: string, count: number): number | null {
  if (!/^\d+$/.test(text.trim())) return null;
  const place = Number(text) - 1;
  return place < 0 || count <= 0 ? null : Math.min(place, count - 1);
}

function clamp(value: number, lowest: number, highest: number): number {
  return Math.max(lowest, Math.min(highest, value));
}

/** Where a row lands that was dragged this far. */
export function getDropIndex(
  from: number,
  offset: number,
  rowHeight: number,
  count: number,
): number {
  if (count <= 0 || rowHeight <= 0) return from;
  return clamp(from + Math.round(offset / rowHeight), 0, count - 1);
}

/** How many rows another row steps aside while one is dragged. */
export function getRowShift(place: number, from: number, to: number): -1 | 0 | 1 {
  if (from < 0 || place === from) return 0;
  if (place > from && place <= to) return -1;
  return place < from && place >= to ? 1 : 0;
}

/** How far to scroll in a frame while the finger is near an edge of the list; up is negative. */
export function getEdgeScrollSpeed(
  fingerY: number,
  height: number,
  edgeSize: number,
  maxSpeed: number,
): number {
  if (height <= 0 || edgeSize <= 0) return 0;
  const speedAt = (distance: number) =>
    distance < edgeSize ? Math.ceil(maxSpeed * Math.min(1, (edgeSize - distance) / edgeSize)) : 0;
  return speedAt(fingerY) > 0 ? -speedAt(fingerY) : speedAt(height - fingerY);
}
