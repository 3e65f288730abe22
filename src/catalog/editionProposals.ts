import { invokeFunction } from "@/backend/calls";

/** An edition as a reader types it in; an empty text says nothing. */
export interface TypedEdition {
  title: string;
  isbn: string;
  publisher: string;
  year: string;
  language: string;
  format: string | null;
}

/**
 * Proposes an edition of a work and gives its id. Only its proposer sees it until it is reviewed.
 * The same request key never makes a second one.
 */
export function proposeBookEdition(
  workId: string,
  details: TypedEdition,
  requestKey: string,
): Promise<string> {
  const action = "propose-edition";
  return invokeFunction<string>("copy-covers", { action, workId, details, requestKey });
}
