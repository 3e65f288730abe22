import { proposeBookEdition } from "@/contributions/editionProposals";

import { searchCatalogBooks } from "../catalogSearch";
import { importBook } from "../imports";
import { toIsbn13 } from "../isbn";
import {
  findLikelyMatches,
  type LikelyMatch,
  toEditionTitle,
  type TypedBook,
} from "../likelyMatches";
import { findCatalogBookByIsbn } from "../missingBooks";
import { searchBooks } from "../openLibrary";

/** Books that the reader may mean who types this one in. Without any, and when nothing answers, none. */
export function findBooksLikeThis(typed: TypedBook): Promise<LikelyMatch[]> {
  return findLikelyMatches(typed, {
    hasCatalogIsbn: async (isbn) => {
      const isbn13 = toIsbn13(isbn);
      return isbn13 !== null && (await findCatalogBookByIsbn(isbn13)) !== null;
    },
    searchCatalog: (query) => searchCatalogBooks(query, undefined, true),
    searchOpenLibrary: searchBooks,
  });
}

/** Makes sure that the catalog has the book and, when an ISBN was typed, proposes its edition. */
export async function addToBookLikeThis(
  match: LikelyMatch,
  typed: { title: string; isbn: string; publisher: string; year: string },
  visitKey: string,
): Promise<{ workId: string; editionId: string | null }> {
  const { workId } =
    match.source === "catalog"
      ? match.book
      : await importBook({ openLibraryWorkId: match.book.openLibraryWorkId });
  if (!typed.isbn) return { workId, editionId: null };

  const title = toEditionTitle(typed.title, match.book);
  const edition = { ...typed, title, language: "", format: null };
  return { workId, editionId: await proposeBookEdition(workId, edition, `${visitKey}-${workId}`) };
}
