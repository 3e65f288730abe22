/*
 * Looks up the sample books by ISBN or by words and answers in the field names and status codes of
 * a JSON book service. The path picks the branch: `book/` asks for one ISBN, `books/` for every
 * book that holds all the words. Both pass what they find through toRecord.
 */
import { isbndbBooks, type OutsideBook } from "./books";
import { withMoods } from "./moods";

/** Stands in for ISBNdb at `/local/isbndb/`. */
export const answerIsbndb = withMoods((request, path) => {
  if (!request.headers.get("authorization")) {
    return Response.json({ errorMessage: "Unauthorized" }, { status: 401 });
  }
  const [, kind, segment] = /^(books?)\/([^/]+)$/.exec(path) ?? [];
  if (!segment) return notFound();
  const asked = decodeURIComponent(segment);
  if (kind === "book") {
    const book = isbndbBooks.find(({ isbn }) => isbn === asked);
    return book ? Response.json({ book: toRecord(book) }) : notFound();
  }
  // A text without letters or digits gives no words, and then every book counts as found.
  const words = asked.toLowerCase().match(/[\p{L}\d]+/gu) ?? [];
  const found = isbndbBooks.filter((book) => {
    const text = [book.title, ...book.authors, book.isbn].join(" ").toLowerCase();
    return words.every((word) => text.includes(word));
  });
  if (found.length === 0) return notFound();
  return Response.json({ total: found.length, books: found.map(toRecord) });
});

function toRecord(book: OutsideBook) {
  // "Ann Mary Lee" becomes "Lee, Ann Mary" among the authors, and a name of one word stays as it
  // is.
  return {
    title: encode(book.title),
    title_long: encode(book.title),
    isbn13: book.isbn,
    authors: book.authors.map((name) => name.replace(/^(.+) (\S+)$/, "$2, $1")),
    publisher: encode(book.publisher),
    date_published: `${book.year}-05-01`,
    pages: book.pages,
    binding: "Paperback",
    language: "en",
    subjects: book.subjects,
  };
}

function encode(text: string): string {
  // Ampersands go first: the other way round, the one in "&#39;" would be encoded again.
  return text.replaceAll("&", "&amp;").replaceAll("'", "&#39;");
}

function notFound(): Response {
  return Response.json({ errorMessage: "Not Found" }, { status: 404 });
}
