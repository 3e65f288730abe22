/*
 * Asks ISBNdb for one book or a search and turns its loose records into what the app and the
 * catalog take. Records pass through `toBook` first, which drops those without a title or a valid
 * ISBN; the other fields stay unknown and are checked where they are read. `toOutsideBook` builds
 * on `toMissingBook`, so a saved book has the same title, authors and cover as the one the app
 * gets.
 */
import { putLastNameLast } from "../_shared/authorNames.ts";
import { isIsbn13, type OutsideBook, toFormat } from "../_shared/catalog.ts";
import type { Context } from "../_shared/context.ts";
import { toGenres } from "../_shared/genres.ts";
import { decodeHtml } from "../_shared/html.ts";
import { askOutside, listOf, recordOf, textOf, yearOf } from "../_shared/outside.ts";
import { Refusal } from "../_shared/reply.ts";

/** A book record of ISBNdb whose ISBN and title are known to be there. */
export interface IsbndbBook extends Record<string, unknown> {
  isbn13: string;
  title: string;
}

/** Without its key, which is optional, ISBNdb has no books. */
export async function readIsbndbBook(context: Context, isbn: string): Promise<IsbndbBook | null> {
  if (!context.settings.ISBNDB_KEY) return null;
  const reply = recordOf(await askIsbndb(context, `/book/${isbn}`));
  const book = toBook(reply.book);
  // A record with another ISBN counts as no book, so nobody adds a different edition from the one
  // asked for.
  return book?.isbn13 === isbn ? book : null;
}

export async function searchIsbndb(context: Context, query: string) {
  if (!context.settings.ISBNDB_KEY) throw new Refusal(503, "service_unavailable");
  // Encoded, the query stays one part of the path: "AC/DC?" becomes "AC%2FDC%3F".
  const reply = await askIsbndb(context, `/books/${encodeURIComponent(query)}?pageSize=20`);
  // A 404 arrives as null and ends as an empty list.
  return listOf(recordOf(reply).books, toBook).map(toMissingBook);
}

/** The book as the app gets it. */
export function toMissingBook(book: IsbndbBook) {
  return {
    isbn13: book.isbn13,
    title: book.title,
    authors: listOf(book.authors, (name) => plainTextOf(name, 200)).map(putLastNameLast),
    publisher: plainTextOf(book.publisher, 200),
    year: yearOf(book.date_published),
    coverUrl: coverOf(book),
  };
}

/** The book as the catalog takes it: everybody sees it, but it waits for review. */
export function toOutsideBook(book: IsbndbBook): OutsideBook {
  const { title, authors, publisher, year, coverUrl } = toMissingBook(book);
  const subjects = listOf(book.subjects, (subject) => plainTextOf(subject, 60));
  // The synopsis loses its tags before its references are decoded, so an escaped "&lt;3" stays as
  // "<3". Each tag leaves a space, which keeps the words around a line break apart.
  return {
    source: "isbndb",
    status: "pending",
    title,
    description: plainTextOf(textOf(book.synopsis, 10_000)?.replace(/<[^>]*>/g, " "), 10_000),
    authors: authors.map((name) => ({ name })),
    subjects,
    genres: toGenres(subjects),
    covers: [],
    editions: [
      {
        title,
        publisher,
        published_year: year,
        page_count: Number.isInteger(book.pages) ? (book.pages as number) : null,
        format: toFormat(book.binding),
        isbn_13: book.isbn13,
        coverUrl,
      },
    ],
  };
}

function toBook(value: unknown): IsbndbBook | null {
  const record = recordOf(value);
  const title = plainTextOf(record.title);
  // The spread comes first, so that the cleaned title replaces the raw one.
  return title && isIsbn13(record.isbn13) ? { ...record, title, isbn13: record.isbn13 } : null;
}

/** All its texts are written as for a web page. */
function plainTextOf(value: unknown, maxLength?: number): string | null {
  // Decoding before the cut makes "&amp;" count as one character and keeps the cut from splitting
  // it.
  return textOf(typeof value === "string" ? decodeHtml(value) : value, maxLength);
}

function coverOf(book: IsbndbBook): string | null {
  const address = textOf(book.image, 2000);
  return address && /^https?:\/\//.test(address) ? address : null;
}

function askIsbndb(context: Context, path: string): Promise<unknown> {
  const { ISBNDB_URL = "https://api2.isbndb.com", ISBNDB_KEY = "" } = context.settings;
  return askOutside(context, ISBNDB_URL + path, { authorization: ISBNDB_KEY });
}
