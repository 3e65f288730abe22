import { callRpc } from "@/backend/calls";

// Ratings from before there were stars, and those that came with an import. Never over given stars.

export function countThumbsToConvert(): Promise<number> {
  return callRpc("count_thumbs_to_convert");
}

/** Answers how many books got stars. */
export function convertThumbsToStars(): Promise<number> {
  return callRpc("convert_thumbs_to_stars");
}

export function countImportedRatingsToAdd(): Promise<number> {
  return callRpc("count_imported_ratings_to_add");
}

/** Answers how many books got stars. */
export function applyImportedRatings(): Promise<number> {
  return callRpc("apply_imported_ratings");
}
