import { toCatalogWorkId } from "@/library/shelfStates";

import type { CatalogSearchResult } from "./catalogSearch";
import { toWords } from "./likelyMatches";
import type { OpenLibrarySearchResult } from "./openLibrary";

type Named = Pick<CatalogSearchResult, "title" | "authors">;

function toNameKey({ title, authors }: Named): string | null {
  const words = toWords(title).join(" ");
  return words && `${words}\0${toWords(authors[0] ?? "").join(" ")}`;
}

/** The other results without the books that the catalog's already show under the same name. */
export function withoutCatalogNames<Other extends Named>(
  catalog: readonly Named[],
  others: readonly Other[],
): Other[] {
  const known = new Set(catalog.map(toNameKey));
  return others.filter((other) => {
    const key = toNameKey(other);
    return !key || !known.has(key);
  });
}

/** The same for Open Library's results, whose ids the catalog may know too. */
export function withoutCatalogBooks(
  catalog: readonly CatalogSearchResult[],
  openLibrary: readonly OpenLibrarySearchResult[],
): OpenLibrarySearchResult[] {
  const known = new Set(catalog.map((book) => book.openLibraryWorkId));
  const others = openLibrary.filter((book) => !known.has(toCatalogWorkId(book.openLibraryWorkId)));
  return withoutCatalogNames(catalog, others);
}
