import {
  askOpenLibrary,
  type CatalogIds,
  idOf,
  readOpenLibraryIsbn,
  readOpenLibraryWork,
  saveBook,
  toCover,
} from "../_shared/catalog.ts";
import type { Context } from "../_shared/context.ts";
import { listOf, recordOf, textOf } from "../_shared/outside.ts";
import { Refusal } from "../_shared/reply.ts";
import { bareTitle, foldWords, lastNameOf, mainTitle } from "./titles.ts";

/** A row of an import that the catalog has no book for. */
export interface UnmatchedRow {
  id: number;
  title: string;
  author: string | null;
  isbn_13: string | null;
}

export interface Found extends Partial<CatalogIds> {
  status: "matched" | "needs_review" | "not_found";
  candidates?: Candidate[];
}

/** A book that the reader may choose, in the form in which the app reads it. */
interface Candidate {
  olWorkId: string;
  title: string;
  authors: string[];
  year: number | null;
  coverUrl: string | null;
  editionCount: number | null;
  pageCount: number | null;
}

interface Hit {
  /** Without and with the subtitle, as they are compared. */
  titles: string[];
  book: Candidate;
}

const MOST_CANDIDATES = 5;
const SEARCH_FIELDS =
  "key,title,subtitle,author_name,first_publish_year,edition_count,cover_i,number_of_pages_median";

/** Looks for the row's book at Open Library and brings it into the catalog. */
export async function lookUpRow(context: Context, row: UnmatchedRow): Promise<Found | "busy"> {
  for (let tries = 0; tries < 2; tries++) {
    try {
      return await findBook(context, row);
    } catch (error) {
      if (!(error instanceof Refusal)) {
        // What the catalog can't take must not hold up the other rows.
        console.error(error);
        break;
      }
      // Who asks too often may be refused once and answered the next time.
      if (error.code === "source_busy" || !(await isAnswering(context))) return "busy";
    }
  }
  return { status: "not_found" };
}

/** Tells a service that is down from one that has a fault in the record of a single book. */
async function isAnswering(context: Context): Promise<boolean> {
  try {
    return Array.isArray(recordOf(await askOpenLibrary(context, searchPath("emma", 1))).docs);
  } catch {
    return false;
  }
}

async function findBook(context: Context, row: UnmatchedRow): Promise<Found> {
  const edition = row.isbn_13 && (await readOpenLibraryIsbn(context, row.isbn_13));
  if (edition) return { status: "matched", ...(await saveBook(context, edition)) };

  const title = bareTitle(row.title);
  let similar: Candidate[] = [];
  for (const text of new Set([title, mainTitle(title)])) {
    const hits = await searchWorks(context, text, row.author);
    const same = hits.filter(({ titles }) => titles.includes(foldWords(text)));
    const clear = lastNameOf(row.author ?? "") && pickClear(same.map(({ book }) => book));
    const work = clear && (await importWork(context, clear.olWorkId));
    if (work) return { status: "matched", ...work };

    similar = [...same.map(({ book }) => book), ...similar, ...hits.map(({ book }) => book)];
    if (same.length > 0) break;
  }
  if (similar.length === 0) return { status: "not_found" };
  const candidates = [...new Map(similar.map((book) => [book.olWorkId, book])).values()];
  return { status: "needs_review", candidates: candidates.slice(0, MOST_CANDIDATES) };
}

/** The works that the words find, as far as they have the author. */
async function searchWorks(context: Context, title: string, author: string | null): Promise<Hit[]> {
  if (!foldWords(title)) return [];
  const lastName = lastNameOf(author ?? "");
  const reply = await askOpenLibrary(context, searchPath(`${title} ${lastName}`, 20));
  return listOf(recordOf(reply).docs, (doc) => toHit(context, doc)).filter(({ book }) =>
    book.authors.some((name) => ` ${foldWords(name)} `.includes(lastName && ` ${lastName} `)),
  );
}

/** Beside a book that everybody reads, Open Library often has stray records with an edition or two. */
function pickClear(works: Candidate[]): Candidate | null {
  const [first, second] = works.sort((a, b) => (b.editionCount ?? 0) - (a.editionCount ?? 0));
  const isClear = !second || (first?.editionCount ?? 0) >= 3 * (second.editionCount ?? 1);
  return first && isClear ? first : null;
}

function searchPath(text: string, most: number): string {
  // Colons, quotes and brackets would have a meaning of their own.
  const words = text.replace(/[^\p{L}\p{M}\p{N}'’]+/gu, " ").trim();
  return `/search.json?q=${encodeURIComponent(words)}&fields=${SEARCH_FIELDS}&limit=${most}`;
}

function toHit(context: Context, doc: unknown): Hit | null {
  const record = recordOf(doc);
  const [olWorkId, title] = [idOf(record.key, "W"), textOf(record.title)];
  if (!olWorkId || !title) return null;
  const book = {
    olWorkId,
    title,
    authors: listOf(record.author_name, (name) => textOf(name)),
    year: wholeNumber(record.first_publish_year),
    coverUrl: toCover(context, record.cover_i)?.url ?? null,
    editionCount: wholeNumber(record.edition_count),
    pageCount: wholeNumber(record.number_of_pages_median),
  };
  const titles = [bareTitle(title), `${title} ${textOf(record.subtitle) ?? ""}`];
  return { titles: titles.map(foldWords), book };
}

function wholeNumber(value: unknown): number | null {
  return Number.isSafeInteger(value) ? (value as number) : null;
}

/** The work in the catalog. Only one that isn't there yet is asked for outside, after `beforeAsking`. */
export async function importWork(
  context: Context,
  openLibraryId: string,
  beforeAsking?: () => Promise<void>,
): Promise<CatalogIds | null> {
  const { data: known, error } = await context.service
    .from("works")
    .select("id")
    .eq("open_library_work_id", openLibraryId)
    .maybeSingle<{ id: string }>();
  if (error) throw error;
  if (known) return { workId: known.id, editionId: null };

  await beforeAsking?.();
  const book = await readOpenLibraryWork(context, openLibraryId);
  if (!book) return null;
  const { workId } = await saveBook(context, book);
  // Which of its editions the reader has is not known.
  return { workId, editionId: null };
}
