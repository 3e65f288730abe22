import { isRecord, numberFrom } from "@/backend/readers";

import { GOODREADS_AREAS, type GatheredExport } from "./exportAreas";
import { groupByWork, groupListShelves, rowsOf, textOf } from "./gatheredRows";
import {
  bindingCell,
  goodreadsDate,
  goodreadsStars,
  htmlCell,
  isbnCell,
  lastFirst,
  safeCell,
} from "./goodreadsCells";

export const GOODREADS_COLUMNS = [
  "Book Id",
  "Title",
  "Author",
  "Author l-f",
  "Additional Authors",
  "ISBN",
  "ISBN13",
  "My Rating",
  "Average Rating",
  "Publisher",
  "Binding",
  "Number of Pages",
  "Year Published",
  "Original Publication Year",
  "Date Read",
  "Date Added",
  "Bookshelves",
  "Bookshelves with positions",
  "Exclusive Shelf",
  "My Review",
  "Spoiler",
  "Private Notes",
  "Read Count",
  "Owned Copies",
] as const;

type Cells = Partial<Record<(typeof GOODREADS_COLUMNS)[number], string | number | null>>;
type Row = Record<string, unknown>;
type GoodreadsArea = (typeof GOODREADS_AREAS)[number];

/** The header, then a row for each book that is on a shelf, was read or has a review. */
export function goodreadsRows(gathered: GatheredExport): string[][] {
  const works = new Map(GOODREADS_AREAS.map((area) => [area, groupByWork(gathered, area)]));
  const listShelves = groupListShelves(gathered);

  const rows = rowsOf(gathered, "books").flatMap((book) => {
    const workId = textOf(book.id);
    const rowsIn = (area: GoodreadsArea) => works.get(area)?.get(workId) ?? [];
    const reading = workId && describeReading(rowsIn, listShelves.get(workId) ?? []);
    if (!reading) return [];
    const cells: Cells = { ...describeBook(book), ...reading };
    return [GOODREADS_COLUMNS.map((column) => safeCell(String(cells[column] ?? "")))];
  });
  return [[...GOODREADS_COLUMNS], ...rows];
}

function describeBook({ title, authors, firstPublishedYear, edition }: Row): Cells {
  const names = Array.isArray(authors) ? authors.filter((name) => typeof name === "string") : [];
  const [author = "", ...others] = names;
  const { isbn10, isbn13, publisher, format, pageCount, publishedYear } = isRecord(edition)
    ? edition
    : {};
  return {
    Title: textOf(title),
    Author: textOf(author),
    "Author l-f": lastFirst(author),
    "Additional Authors": others.join(", "),
    ISBN: isbnCell(textOf(isbn10)),
    ISBN13: isbnCell(textOf(isbn13)),
    Publisher: textOf(publisher),
    Binding: bindingCell(format),
    "Number of Pages": numberFrom(pageCount),
    "Year Published": numberFrom(publishedYear),
    "Original Publication Year": numberFrom(firstPublishedYear),
  };
}

const SHELVES = new Map([
  ["finished", "read"],
  ["reading", "currently-reading"],
  ["did_not_finish", "did-not-finish"],
]);

/** What the reader did with a book; null when that is nothing of which the spreadsheet tells. */
function describeReading(
  rowsIn: (area: GoodreadsArea) => Row[],
  listShelves: readonly string[],
): Cells | null {
  const [library, saved, copies] = [rowsIn("library"), rowsIn("saved"), rowsIn("copies")];
  const finishes = rowsIn("reads").filter(
    (read) => textOf(read.finishedOn) ?? read.isFinishedUndated === true,
  );
  const [review] = rowsIn("reviews");
  const status = textOf(library[0]?.status);
  const hasRows = [saved, copies, finishes].some((rows) => rows.length > 0);
  if (!status && !review && !hasRows) return null;

  // A finished book that was taken off its shelf still counts as read: with "to-read" its days get lost.
  const shelf = SHELVES.get(status ?? "") ?? (finishes.length > 0 ? "read" : "to-read");
  const shelves = [
    shelf,
    copies.length > 0 && "owned",
    rowsIn("favorites").length > 0 && "favorites",
    ...listShelves,
  ];
  const stars = numberFrom(review?.stars) ?? numberFrom(rowsIn("imported_ratings")[0]?.rating);
  const notes = rowsIn("notes").filter((note) => note.kind === "note");
  return {
    "My Rating": goodreadsStars(stars),
    "Date Read": goodreadsDate(sortedTexts(finishes, "finishedOn").at(-1)),
    "Date Added": goodreadsDate(sortedTexts([...library, ...saved, ...copies], "addedAt")[0]),
    Bookshelves: [...new Set(shelves.filter(Boolean))].join(", "),
    "Exclusive Shelf": shelf,
    "My Review": htmlCell(textOf(review?.body) ?? ""),
    Spoiler: String(review?.hasSpoilers === true),
    "Private Notes": htmlCell(textsOf(notes, "body").join("\n\n")),
    "Read Count": finishes.length,
    "Owned Copies": copies.length,
  };
}

function textsOf(rows: readonly Row[], member: string): string[] {
  return rows.flatMap((row) => textOf(row[member]) ?? []);
}

const sortedTexts = (rows: readonly Row[], member: string) => textsOf(rows, member).sort();
