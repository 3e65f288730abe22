/** A book of a library that is taken along from another service. */
export interface ExportedBook {
  title: string;
  author: string;
  isbn13: string;
}

/**
 * A file as Goodreads writes it, with what is odd about real ones in the shares of real ones: 26 of 100
 * books without an ISBN, 43 with their series behind the title, 17 with both, 25 with a subtitle, every
 * second finished book without its day, and now and then several blanks in an author's name.
 */
export function makeGoodreadsFile(books: readonly ExportedBook[]): string {
  const rows = books.map(({ author, isbn13, ...book }, index) => {
    const title = withSubtitle(book.title, index);
    const place = (index * 37) % 100;
    const hasIsbn = place >= 26;
    const shelf = shelfOf(index);
    const isDated = shelf === "read" && index % 2 === 0;
    return [
      1000 + index,
      place >= 9 && place < 52 ? `${title} (The Long Shelf, #${1 + (index % 9)})` : title,
      place % 14 === 1 ? author.replace(" ", "   ") : author,
      author.split(" ").reverse().join(", "),
      "",
      `="${hasIsbn && isbn13.startsWith("978") ? toShortIsbn(isbn13) : ""}"`,
      `="${hasIsbn ? isbn13 : ""}"`,
      shelf === "read" ? index % 6 : 0,
      "3.94",
      "Penguin Books",
      ["Paperback", "Hardcover", "Kindle Edition", "Audible Audio"][index % 4],
      320,
      2006,
      1999,
      isDated ? `${2012 + (index % 12)}/0${1 + (index % 9)}/17` : "",
      "2012/01/05",
      index % 5 === 0 ? "favourites, lent-to-ben" : "",
      "",
      shelf,
      index % 6 === 0
        ? `"Quick, kind & clever," as they say.<br/><br/>I laughed 😀 at <i>page</i> ${index}.\nTwice.`
        : "",
      "",
      index % 20 === 0 ? "From Grandma, 1998" : "",
      shelf === "read" ? 1 + Number(index % 30 === 0) : 0,
      Number(index % 7 === 0),
    ];
  });
  return toCsvText([GOODREADS_HEADER, ...rows], "\n");
}

/** The same books as The StoryGraph writes them. */
export function makeStoryGraphFile(books: readonly ExportedBook[]): string {
  const rows = books.map(({ author, isbn13, ...book }, index) => {
    const title = withSubtitle(book.title, index);
    const shelf = shelfOf(index);
    const day = `${2012 + (index % 12)}/0${1 + (index % 9)}`;
    const isDated = shelf === "read" && index % 2 === 0;
    return [
      title,
      author,
      "",
      (index * 37) % 100 >= 26 ? isbn13 : crypto.randomUUID(),
      ["paperback", "hardcover", "digital", "audio"][index % 4],
      shelf,
      "2012/01/05",
      isDated ? `${day}/17` : "",
      isDated ? `${day}/02-${day}/17` : "",
      shelf === "read" ? 1 : 0,
      "hopeful, reflective",
      "medium",
      "Character",
      "Yes",
      "",
      "",
      "",
      shelf === "read" ? (index % 20) / 4 : "",
      index % 6 === 0 ? `<div>Quick, kind &amp; clever 😀.</div>` : "",
      "",
      "",
      index % 5 === 0 ? "favourites" : "",
      index % 7 === 0 ? "Yes" : "No",
    ];
  });
  return toCsvText([STORYGRAPH_HEADER, ...rows], "\r\n");
}

const GOODREADS_HEADER =
  "Book Id,Title,Author,Author l-f,Additional Authors,ISBN,ISBN13,My Rating,Average Rating,Publisher,Binding,Number of Pages,Year Published,Original Publication Year,Date Read,Date Added,Bookshelves,Bookshelves with positions,Exclusive Shelf,My Review,Spoiler,Private Notes,Read Count,Owned Copies".split(
    ",",
  );

const STORYGRAPH_HEADER =
  "Title,Authors,Contributors,ISBN/UID,Format,Read Status,Date Added,Last Date Read,Dates Read,Read Count,Moods,Pace,Character- or Plot-Driven?,Strong Character Development?,Loveable Characters?,Diverse Characters?,Flawed Characters?,Star Rating,Review,Content Warnings,Content Warning Description,Tags,Owned?".split(
    ",",
  );

/** Every fourth title has one, which catalogs keep apart or lack. */
function withSubtitle(title: string, index: number): string {
  if (title.includes(":")) return title;
  if (index % 8 === 3) return `${title}: A Novel`;
  return index % 8 === 5 ? `${title}: How It Began` : title;
}

/** Most are finished. */
function shelfOf(index: number): string {
  if (index % 40 === 7) return "currently-reading";
  if (index % 40 === 9) return "did-not-finish";
  return index % 3 === 1 ? "to-read" : "read";
}

function toShortIsbn(isbn13: string): string {
  const digits = Array.from(isbn13.slice(3, 12), Number);
  const check = (11 - (digits.reduce((sum, digit, at) => sum + digit * (10 - at), 0) % 11)) % 11;
  return digits.join("") + (check === 10 ? "X" : check);
}

function toCsvText(rows: unknown[][], lineEnd: string): string {
  const toCell = (value: unknown) => {
    const text = String(value);
    return /[",\n]/.test(text) ? `"${text.replaceAll('"', '""')}"` : text;
  };
  return rows.map((row) => row.map(toCell).join(",") + lineEnd).join("");
}
