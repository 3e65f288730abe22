/*
 * Serves searches, records, cover pictures and a weekly list from the sample books. A path runs
 * through answer, which tries the fixed addresses and covers first and leaves the rest to
 * findRecord. Ids are stored nowhere: a book's number is its place in openLibraryBooks and an
 * author's the place in authorNames, both counted from one. Putting the books in another order
 * therefore changes the addresses of works, editions, covers and authors alike.
 */
import { drawCover } from "../covers";
import { openLibraryBooks, otherNames, type OutsideBook } from "./books";
import { withMoods } from "./moods";

/**
 * An author of several books takes one place, that of the first appearance, and so has a single
 * id.
 */
const authorNames = [...new Set(openLibraryBooks.flatMap((book) => book.authors))];

/** Stands in for Open Library and its covers at `/local/open-library/`, in its own forms of reply. */
export const answerOpenLibrary = withMoods((request, path) =>
  answer(path, new URL(request.url).searchParams),
);

function answer(path: string, query: URLSearchParams): Response {
  // Whoever asks too often is refused now and then: here all but the searches are.
  const [, refused] = /^crowded\/(.+)$/.exec(path) ?? [];
  // `crowded/isbn/1.json` ends here with an empty 429, while `crowded/search.json` goes on to the
  // next line and is answered as if it had no prefix.
  if (refused && refused !== "search.json") return new Response(null, { status: 429 });
  if (refused) return answer(refused, query);
  if (path === "search.json") return Response.json(search(query));
  if (path === "trending/weekly.json") {
    const works = openLibraryBooks.slice(0, 20).map(toDoc);
    return Response.json({ query: "/trending/weekly", works, days: 7, hours: 0 });
  }

  const [, coverId] = /^b\/id\/(\d+)-[SML]\.jpg$/.exec(path) ?? [];
  // `b/id/3-M.jpg` gives the third book, whatever the size letter. For a path that is no cover the
  // id is undefined, no book is found, and the path goes on to findRecord.
  const pictured = bookWithId(coverId);
  if (pictured) {
    const cover = drawCover({ ...pictured, id: pictured.isbn, genres: genresOf(pictured) });
    return new Response(cover, { headers: { "content-type": "image/svg+xml" } });
  }

  const record = findRecord(path);
  return record
    ? Response.json(record)
    : Response.json({ error: "notfound", key: `/${path}` }, { status: 404 });
}

function findRecord(path: string): object | undefined {
  const [, kind, key = ""] = /^(isbn|books|works|authors)\/(.+)\.json$/.exec(path) ?? [];
  // OL9001W was merged into OL1W.
  const [, merged] = /^OL900(\d+[WA])$/.exec(key) ?? [];
  // This goes out as an ordinary record with status 200, so whoever asks has to read the location
  // and ask again. At least one digit must follow the 900, so OL900W is still a plain id.
  if (merged) return { type: { key: "/type/redirect" }, location: `/${kind}/OL${merged}` };

  const [, id, editions] = /^OL(\d+)[WMA](\/editions)?$/.exec(key) ?? [];
  if (kind === "authors") return toAuthor(authorNames[Number(id) - 1]);
  const book = kind === "isbn" ? openLibraryBooks.find(({ isbn }) => isbn === key) : bookWithId(id);
  if (!book) return undefined;
  if (kind !== "works") return toEdition(book);
  return editions ? { entries: [toEdition(book)], size: toDoc(book).edition_count } : toWork(book);
}

function search(query: URLSearchParams) {
  const isbn = query.get("isbn");
  const asked = (query.get("q") ?? "").toLowerCase();
  const found = openLibraryBooks.filter((book) =>
    isbn === null ? matches(book, asked) : book.isbn === isbn,
  );
  // The limit cuts only the docs; numFound goes on counting all the matches.
  const docs = found.slice(0, Number(query.get("limit") ?? 100)).map(toDoc);
  return { numFound: found.length, start: 0, numFoundExact: true, num_found: found.length, docs };
}

function matches(book: OutsideBook, asked: string): boolean {
  // The query arrives in lower case, which is why the patterns below say "ol" and "w" and author
  // ids are lowered before they are compared.
  const [, subject] = /^subject:"(.*)"$/.exec(asked) ?? [];
  if (subject) return book.subjects.join("; ").toLowerCase().includes(subject);
  const [, author] = /^author_key:(\w+)$/.exec(asked) ?? [];
  if (author) return book.authors.some((name) => authorId(name).toLowerCase() === author);
  const [, workId] = /^key:\/works\/ol(\d+)w$/.exec(asked) ?? [];
  if (workId) return idOf(book) === Number(workId);

  const words = wordsOf([book.title, ...book.authors, book.isbn].join(" "));
  // "gre*" finds "great", but "gre" does not. A query without any words matches every book.
  return wordsOf(asked).every((word) =>
    // While a word is still being typed, the app ends it in an asterisk.
    words.some((known) =>
      word.endsWith("*") ? known.startsWith(word.slice(0, -1)) : known === word,
    ),
  );
}

/** Accents make no difference. */
function wordsOf(text: string): string[] {
  // NFD splits "é" into "e" and a separate mark, and the mark is then dropped. Titles and queries
  // both pass through here, so either may be written with or without accents.
  const letters = text.normalize("NFD").replace(/\p{M}/gu, "");
  return letters.toLowerCase().match(/[\p{L}\p{N}'*]+/gu) ?? [];
}

function idOf(book: OutsideBook): number {
  // This looks for the very same object: a copy of a book would get the number 0.
  return openLibraryBooks.indexOf(book) + 1;
}

function bookWithId(id: string | undefined): OutsideBook | undefined {
  // A missing id turns into NaN and "0" into the place -1; neither holds a book, so the result is
  // undefined.
  return openLibraryBooks[Number(id) - 1];
}

function authorId(name: string): string {
  return `OL${authorNames.indexOf(name) + 1}A`;
}

function toDoc(book: OutsideBook) {
  return {
    key: `/works/OL${idOf(book)}W`,
    title: book.title,
    author_name: book.authors,
    author_key: book.authors.map(authorId),
    first_publish_year: book.year,
    edition_count: 1 + ((book.pages * 7) % 90),
    cover_i: idOf(book),
  };
}

function toWork(book: OutsideBook) {
  // "Emma: A Novel" gives the subtitle "A Novel". Without a colon and space the subtitle is
  // undefined, and JSON leaves the field out.
  const [title, subtitle] = book.title.split(": ");
  return {
    key: `/works/OL${idOf(book)}W`,
    title,
    subtitle,
    type: { key: "/type/work" },
    authors: book.authors.map((name) => ({
      // Works go on naming an author who was merged into another one.
      author: { key: `/authors/${authorId(name).replace("OL", "OL900")}` },
      type: { key: "/type/author_role" },
    })),
    subjects: book.subjects,
    covers: [idOf(book)],
  };
}

function toEdition(book: OutsideBook) {
  // The edition is dated later than the work: a book of 1813 gets March 1997, one of 2010 gets
  // March 2012.
  return {
    key: `/books/OL${idOf(book)}M`,
    title: book.title,
    works: [{ key: `/works/OL${idOf(book)}W` }],
    publishers: [book.publisher],
    publish_date: `March ${Math.max(book.year, 1995) + 2}`,
    isbn_13: [book.isbn],
    number_of_pages: book.pages,
    physical_format: "Paperback",
    languages: [{ key: "/languages/eng" }],
    covers: [idOf(book)],
  };
}

function toAuthor(name: string | undefined) {
  if (!name) return undefined;
  const names = otherNames[name] ?? [];
  return { key: `/authors/${authorId(name)}`, name, personal_name: name, alternate_names: names };
}

function genresOf({ subjects }: OutsideBook): string[] {
  const text = subjects.join(" ").toLowerCase();
  const genres = {
    science_fiction: "science fiction",
    fantasy: "fantasy",
    mystery: "mystery",
    historical_fiction: "historical",
    humor: "humor",
    childrens: "juvenile",
  };
  // A book may get several genres or none, since each word is looked for by itself in all the
  // subjects together.
  return Object.entries(genres).flatMap(([genre, word]) => (text.includes(word) ? genre : []));
}
