import { pickAuthorName } from "./authorNames.ts";
import type { Context } from "./context.ts";
import { toGenres } from "./genres.ts";
import { askOutside, listOf, recordOf, textOf, yearOf } from "./outside.ts";

/** A book from outside, as `service_import_work` takes it: the columns of a work, and what belongs to it. */
export interface OutsideBook {
  source: "open_library" | "isbndb";
  status: "verified" | "pending";
  open_library_work_id?: string | null;
  title: string;
  subtitle?: string | null;
  description?: string | null;
  first_published_year?: number | null;
  authors: { name: string; openLibraryId?: string }[];
  subjects: string[];
  genres: string[];
  covers: Cover[];
  editions: OutsideEdition[];
}

interface Cover {
  url: string;
  openLibraryCoverId?: number;
}

export interface OutsideEdition {
  title?: string | null;
  edition_name?: string | null;
  language?: string | null;
  publisher?: string | null;
  page_count?: number | null;
  published_year?: number | null;
  format?: string | null;
  isbn_13?: string | null;
  isbn_10?: string | null;
  open_library_edition_id?: string | null;
  coverUrl?: string | null;
  openLibraryCoverId?: number | null;
}

export interface CatalogIds {
  workId: string;
  editionId: string | null;
}

const MOST_EDITIONS = 50;
const MOST_AUTHORS = 10;
const MOST_SUBJECTS = 40;

export function isIsbn13(value: unknown): value is string {
  return typeof value === "string" && /^97[89]\d{10}$/.test(value);
}

/** Puts a book into the catalog, or adds what the catalog lacked of it. */
export async function saveBook(
  { service }: Context,
  book: OutsideBook | (Partial<OutsideBook> & { workId: string }),
): Promise<CatalogIds> {
  const { data, error } = await service.rpc("service_import_work", { p_book: book });
  if (error) throw error;
  return data as CatalogIds;
}

/** The edition with this ISBN; `isVisible` says whether the reader may see it. */
export async function findIsbn(
  { service }: Context,
  readerId: string,
  isbn: string,
): Promise<{ workId: string; editionId: string; isVisible: boolean } | null> {
  const { data, error } = await service.rpc("service_find_isbn", {
    p_user_id: readerId,
    p_isbn: isbn,
  });
  if (error) throw error;
  return data as { workId: string; editionId: string; isVisible: boolean } | null;
}

/** Reads a work of Open Library with its editions and authors. `workId` is of the form "OL1W". */
export async function readOpenLibraryWork(
  context: Context,
  workId: string,
): Promise<OutsideBook | null> {
  const askEditions = (id: string) =>
    askOpenLibrary(context, `/works/${id}/editions.json?limit=${MOST_EDITIONS}`);
  const [reply, editions] = await Promise.all([
    askOpenLibrary(context, `/works/${workId}.json`),
    askEditions(workId),
  ]);
  const work = recordOf(reply);
  if (!textOf(work.title)) return null;
  // When a work is merged into another one, its editions go there too.
  const foundId = idOf(work.key, "W") ?? workId;
  return toBook(context, work, foundId === workId ? editions : await askEditions(foundId));
}

/** The same for the work of an ISBN, whose own edition then stands first. */
export async function readOpenLibraryIsbn(
  context: Context,
  isbn: string,
): Promise<OutsideBook | null> {
  const edition = recordOf(await askOpenLibrary(context, `/isbn/${isbn}.json`));
  const [workId] = listOf(edition.works, (work) => idOf(recordOf(work).key, "W"));
  if (!textOf(edition.title)) return null;
  const work = workId ? await readOpenLibraryWork(context, workId) : null;
  const own = toEdition(context, edition);
  // Some records name their ISBN in one form only, or not at all.
  own.isbn_13 = isbn;
  // An edition without a work is a book all the same.
  const book = work ?? (await toBook(context, { authors: edition.authors, title: edition.title }));
  const others = book.editions.filter(
    (other) => other.open_library_edition_id !== own.open_library_edition_id,
  );
  return { ...book, editions: [own, ...others] };
}

async function toBook(
  context: Context,
  work: Record<string, unknown>,
  editionsReply?: unknown,
): Promise<OutsideBook> {
  const { entries, size } = recordOf(editionsReply);
  const editions = listOf(entries, (record) => toEdition(context, recordOf(record)));
  const [authors, firstYear] = await Promise.all([
    readAuthors(context, work.authors),
    readFirstYear(context, work, editions, Number(size) > editions.length),
  ]);
  const headings = listOf(work.subjects, (subject) => textOf(subject));
  return {
    source: "open_library",
    status: "verified",
    open_library_work_id: idOf(work.key, "W"),
    title: textOf(work.title) ?? "",
    subtitle: textOf(work.subtitle),
    // Either a text or a record that holds it.
    description: textOf(recordOf(work.description).value ?? work.description, 10_000),
    first_published_year: firstYear,
    authors,
    subjects: toSubjects(headings),
    genres: toGenres(headings),
    covers: listOf(work.covers, (id) => toCover(context, id)).slice(0, 1),
    editions,
  };
}

/** Most works don't say it. Their editions do, but of a classic's hundreds those at hand may all be new. */
async function readFirstYear(
  context: Context,
  work: Record<string, unknown>,
  editions: OutsideEdition[],
  hasMore: boolean,
): Promise<number | null> {
  const ownYear = yearOf(work.first_publish_date);
  if (ownYear) return ownYear;
  const workId = idOf(work.key, "W");
  if (workId && hasMore) {
    const search = `q=key:/works/${workId}&fields=first_publish_year&limit=1`;
    const { docs } = recordOf(await askOpenLibrary(context, `/search.json?${search}`));
    const [foundYear] = listOf(docs, (doc) => yearOf(recordOf(doc).first_publish_year));
    if (foundYear) return foundYear;
  }
  const years = editions.flatMap((edition) => edition.published_year ?? []);
  return years.length > 0 ? Math.min(...years) : null;
}

async function readAuthors(context: Context, value: unknown): Promise<OutsideBook["authors"]> {
  // A work wraps the reference to each author, an edition doesn't.
  const ids = listOf(value, (item) => {
    const record = recordOf(item);
    return idOf(recordOf(record.author).key ?? record.key, "A");
  });
  const authors = await Promise.all(
    [...new Set(ids)].slice(0, MOST_AUTHORS).map(async (id) => {
      const author = recordOf(await askOpenLibrary(context, `/authors/${id}.json`));
      const name = pickAuthorName(author);
      return name ? [{ name, openLibraryId: idOf(author.key, "A") ?? id }] : [];
    }),
  );
  return authors.flat();
}

function toEdition(context: Context, record: Record<string, unknown>): OutsideEdition {
  const [cover] = listOf(record.covers, (id) => toCover(context, id));
  const [language] = listOf(record.languages, (item) => textOf(recordOf(item).key));
  return {
    title: textOf(record.title),
    edition_name: textOf(record.edition_name),
    language: language?.replace("/languages/", ""),
    publisher: listOf(record.publishers, (name) => textOf(name))[0],
    page_count: Number.isInteger(record.number_of_pages)
      ? (record.number_of_pages as number)
      : null,
    published_year: yearOf(record.publish_date),
    format: toFormat(record.physical_format),
    isbn_13: listOf(record.isbn_13, toIsbn)[0],
    isbn_10: listOf(record.isbn_10, toIsbn)[0],
    open_library_edition_id: idOf(record.key, "M"),
    coverUrl: cover?.url,
    openLibraryCoverId: cover?.openLibraryCoverId,
  };
}

/** How publishers and libraries name a format, in our words; null for what says nothing. */
export function toFormat(value: unknown): string | null {
  const name = textOf(value)?.toLowerCase() ?? "";
  if (/audio|\bcd\b|mp3/.test(name)) return "audiobook";
  if (/e-?book|kindle|electronic|epub/.test(name)) return "ebook";
  if (/mass market/.test(name)) return "mass_market";
  if (/hard|library binding/.test(name)) return "hardcover";
  return /paper|soft/.test(name) ? "paperback" : null;
}

/** Headings that serve as tags: no machine's marks, and none that is a list in itself. */
function toSubjects(headings: string[]): string[] {
  const tags = headings.filter(
    (heading) => heading.length <= 60 && !heading.includes(",") && !/^\w+:/.test(heading),
  );
  const distinct = new Map(tags.map((tag) => [tag.toLowerCase(), tag]));
  return [...distinct.values()].slice(0, MOST_SUBJECTS);
}

export function toCover({ settings }: Context, id: unknown): Cover | null {
  // Open Library writes -1 for a cover that was taken away.
  if (!Number.isSafeInteger(id) || (id as number) <= 0) return null;
  const host = settings.OPEN_LIBRARY_COVERS_URL ?? "https://covers.openlibrary.org";
  return { url: `${host}/b/id/${String(id)}-L.jpg`, openLibraryCoverId: id as number };
}

function toIsbn(value: unknown): string | null {
  return textOf(value)?.replace(/[\s-]/g, "") ?? null;
}

/** "OL1W" of "/works/OL1W"; null for every other form. */
export function idOf(key: unknown, kind: "W" | "M" | "A"): string | null {
  const id = textOf(key)?.split("/").at(-1) ?? "";
  return new RegExp(`^OL\\d+${kind}$`).test(id) ? id : null;
}

/** What Open Library has at this path, or where that has moved to. */
export async function askOpenLibrary(
  context: Context,
  path: string,
  mostMoves = 2,
): Promise<unknown> {
  await waitForTurn(context);
  // It sends us on to the edition, which is a request of its own.
  if (path.startsWith("/isbn/")) await waitForTurn(context);
  const { OPEN_LIBRARY_URL = "https://openlibrary.org" } = context.settings;
  const reply = await askOutside(context, OPEN_LIBRARY_URL + path);
  // Of two records that turned out to be one, the second only says where the first is.
  const location = textOf(recordOf(reply).location) ?? "";
  const isMoved = /^\/(works|authors|books)\/OL\d+[WAM]$/.test(location);
  return isMoved && mostMoves > 0
    ? askOpenLibrary(context, `${location}.json`, mostMoves - 1)
    : reply;
}

/** A little more than a second, since not all requests are equally long on their way. */
const SECOND_MS = 1100;

/** When the latest requests to Open Library start, the last one at the end. */
let starts: number[] = [];

/** Open Library refuses more than three requests a second. One book hardly needs more, an import does. */
async function waitForTurn({ settings }: Context): Promise<void> {
  const { OPEN_LIBRARY_RATE = "3" } = settings;
  const most = Number(OPEN_LIBRARY_RATE);
  const now = Date.now();
  const start = Math.max(now, (starts.at(-most) ?? 0) + SECOND_MS);
  starts = [...starts, start].slice(-most);
  await new Promise((resolve) => setTimeout(resolve, start - now));
}
