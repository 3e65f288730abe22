import { cleanIsbn } from "@/catalog/isbn";
import type { BookFormat } from "@/library/formats";

import { invoke } from "./coverRequests";

/** An edition as a reader types it in; an empty text says nothing. */
export interface EditionProposal {
  title: string;
  publisher: string;
  year: string;
  isbn: string;
  language: string;
  pages?: string;
  format: BookFormat | null;
}

/**
 * Proposes an edition of a work and gives its id. Only its proposer sees it until it is reviewed.
 * The same request never makes a second one.
 */
export function proposeBookEdition(
  workId: string,
  details: EditionProposal,
  requestKey: string,
): Promise<string> {
  const sent = { ...details, isbn: cleanIsbn(details.isbn) };
  return invoke({ action: "propose-edition", workId, details: sent, requestKey });
}
