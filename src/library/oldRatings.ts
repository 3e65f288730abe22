import { allowLostAnswer, callRpc } from "@/backend/calls";

// Ratings from before there were stars, and those that came with an import. Never over given stars.

export function countThumbsToConvert(): Promise<number> {
  return callRpc("count_thumbs_to_convert");
}

/** Answers how many books got stars. */
export function convertThumbsToStars(): Promise<number> {
  return addAll("convert_thumbs_to_stars", countThumbsToConvert);
}

export function countImportedRatingsToAdd(): Promise<number> {
  return callRpc("count_imported_ratings_to_add");
}

/** Answers how many books got stars. */
export function applyImportedRatings(): Promise<number> {
  return addAll("apply_imported_ratings", countImportedRatingsToAdd);
}

/** Counts them first: when the answer is lost, another try would find nothing to add any more. */
async function addAll(
  add: "convert_thumbs_to_stars" | "apply_imported_ratings",
  countWaiting: () => Promise<number>,
): Promise<number> {
  let added = await countWaiting();
  await allowLostAnswer(
    async () => (added = await callRpc(add)),
    async () => (await countWaiting()) === 0,
  );
  return added;
}
