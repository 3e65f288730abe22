import { toBatches } from "@/backend/batches";

import type { LibraryBook } from "./books";
import type { PlaceGroup } from "./places";

/** One row of the Books tab: a heading, or as many books as fit beside each other. */
export type LibraryRow =
  /** The month is "2024-05", a year alone, or "undated". */
  | { kind: "heading"; key: string; month: string }
  | { kind: "group"; key: string; group: PlaceGroup }
  | { kind: "books"; key: string; books: LibraryBook[] };

/** Cuts the books into rows, under month headings or else group headings when they are asked for. */
export function buildLibraryRows(
  books: readonly LibraryBook[],
  rowWidth: number,
  monthOf: ((book: LibraryBook) => string | null | undefined) | null,
  groupOf: ((book: LibraryBook) => PlaceGroup) | null = null,
): LibraryRow[] {
  if (monthOf) {
    return buildSections(
      books,
      rowWidth,
      (book) => monthOf(book)?.slice(0, 7) || "undated",
      (month) => ({ kind: "heading", key: month, month }),
    );
  }
  if (groupOf) {
    return buildSections(books, rowWidth, groupOf, (group) => ({
      kind: "group",
      key: `group:${group}`,
      group,
    }));
  }
  return buildSections(books, rowWidth, () => "all", null);
}

/** A section gathers all its books, also where the list scatters them, and stands where its first does. */
function buildSections<Section extends string>(
  books: readonly LibraryBook[],
  rowWidth: number,
  sectionOf: (book: LibraryBook) => Section,
  toHeading: ((section: Section) => LibraryRow) | null,
): LibraryRow[] {
  const sections = new Map<Section, LibraryBook[]>();
  for (const book of books) {
    const section = sectionOf(book);
    const gathered = sections.get(section);
    if (gathered) gathered.push(book);
    else sections.set(section, [book]);
  }

  return [...sections].flatMap(([section, gathered]) => [
    ...(toHeading ? [toHeading(section)] : []),
    ...toBatches(gathered, Math.max(Math.floor(rowWidth), 1)).map((row) => ({
      kind: "books" as const,
      key: `${section}:${row[0]?.workId}`,
      books: row,
    })),
  ]);
}

/** One list of all pages. A book that moved while the reader paged stays where it was met first. */
export function mergeLibraryPages<Book extends { workId: string }>(
  pages: readonly (readonly Book[])[],
): Book[] {
  const merged = new Map<string, Book>();
  for (const book of pages.flat()) {
    if (!merged.has(book.workId)) merged.set(book.workId, book);
  }
  return [...merged.values()];
}
