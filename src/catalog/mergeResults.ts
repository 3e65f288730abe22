import type { CatalogSearchResult } from "./catalogSearch";
import type { OpenLibrarySearchResult } from "./openLibrary";

type Named = Pick<CatalogSearchResult, "title" | "authors">;

/** Words only: case, apostrophes and punctuation don't make another book. */
function toComparableText(text: string): string {
  return text
    .toLowerCase()
    .replace(/['’]/g, "")
    .replace(/[^\p{L}\p{N}]+/gu, " ")
    .trim();
}

function toNameKey({ title, authors }: Named): string | null {
  const comparableTitle = toComparableText(title);
  return comparableTitle && `${comparableTitle}\0${toComparableText(authors[0] ?? "")}`;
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
  const others = openLibrary.filter(
    (book) => !known.has(book.openLibraryWorkId.replace(/^\/works\//, "")),
  );
  return withoutCatalogNames(catalog, others);
}
