import { pageToPercent, percentToPage } from "@/meetings/schedule/places";
import { parsePercent, parseWhole } from "@/meetings/schedule/scheduleRows";
import { roundPercent } from "@/library/progressRules";

/** Where a reader says they are: a percent of the book, and the page when they typed one. */
export interface EnteredPlace {
  percent: number;
  page: number | null;
}

export type PlaceUnit = "page" | "percent";

/** So far forward at once is often a slip, and a place can't move back. In percent points. */
const PLACE_JUMP_CONFIRM_POINTS = 25;

/** What was typed as a percent: "42", "42.5", "42,5 %". */
function parsePositionInput(text: string): number | null {
  const percent = parsePercent(text);
  return percent <= 100 ? percent : null;
}

function parsePageInput(text: string, totalPages: number): number | null {
  const page = parseWhole(text);
  return page && page <= totalPages ? page : null;
}

/** What was typed in this unit, or null when it is no place in the book. */
export function parsePlaceInput(
  text: string,
  unit: PlaceUnit,
  totalPages: number | null,
): EnteredPlace | null {
  if (unit === "percent" || !totalPages) {
    const percent = parsePositionInput(text);
    return percent === null ? null : { percent, page: null };
  }
  const page = parsePageInput(text, totalPages);
  return page === null ? null : { percent: pageToPercent(page, totalPages), page };
}

/** What a field for the place starts with; empty at the very beginning of the book. */
export function placeInputFor(percent: number, unit: PlaceUnit, totalPages: number | null): string {
  if (percent <= 0) return "";
  if (unit === "percent" || !totalPages) return String(roundPercent(percent));
  return String(percentToPage(percent, totalPages));
}

export function isBigPlaceJump(currentPercent: number, newPercent: number): boolean {
  return newPercent - currentPercent >= PLACE_JUMP_CONFIRM_POINTS;
}
