/*
 * Takes a request that names one book, by its Open Library work, its ISBN or its id in the
 * catalog, and answers with catalog ids. Each path looks in the catalog first and returns before a
 * rate limit is counted when nothing is left to fetch. Otherwise the limit comes before the
 * request to Open Library, and `saveBook` writes the result.
 */
import {
  type CatalogIds,
  findIsbn,
  isIsbn13,
  readOpenLibraryIsbn,
  readOpenLibraryWork,
  saveBook,
} from "../_shared/catalog.ts";
import type { Context } from "../_shared/context.ts";
import { limitRate } from "../_shared/limits.ts";
import { createHandler, matches, readBody, Refusal } from "../_shared/reply.ts";

const UUID = /^[0-9a-f]{8}(-[0-9a-f]{4}){3}-[0-9a-f]{12}$/i;

interface KnownWork {
  id: string;
  open_library_work_id: string | null;
  source: string;
  subjects: string[] | null;
  import_completed_at: string | null;
}

/** Brings a book of Open Library into the catalog. */
export const handle = createHandler(async (request, context) => {
  const reader = await context.requireReader(request);
  const body = await readBody(request);
  const { openLibraryWorkId, refreshWorkId, isbn } = body;
  // With exactly one key allowed, a body that brings both an ISBN and a work id is refused,
  // instead of one of them quietly winning.
  if (Object.keys(body).length === 1) {
    if (matches(openLibraryWorkId, /^\/works\/OL\d{1,12}W$/)) {
      return importWork(context, reader.id, openLibraryWorkId.slice("/works/".length));
    }
    if (isIsbn13(isbn)) return importIsbn(context, reader.id, isbn);
    if (matches(refreshWorkId, UUID)) return refreshWork(context, reader.id, refreshWorkId);
  }
  throw new Refusal(400, "invalid_request");
});

async function importWork(context: Context, readerId: string, openLibraryId: string) {
  const known = await findWork(context, "open_library_work_id", openLibraryId);
  if (known) return { workId: known.id };
  await limitImports(context, readerId);
  const book = await readOpenLibraryWork(context, openLibraryId);
  if (!book) throw new Refusal(404, "not_found");
  const { workId } = await saveBook(context, book);
  return { workId };
}

async function importIsbn(context: Context, readerId: string, isbn: string): Promise<CatalogIds> {
  const known = await findIsbn(context, readerId, isbn);
  // An edition that this reader may not see doesn't end the import: Open Library is asked as if it
  // were unknown.
  if (known?.isVisible) return { workId: known.workId, editionId: known.editionId };
  await limitImports(context, readerId);
  const book = await readOpenLibraryIsbn(context, isbn);
  if (!book) throw new Refusal(404, "not_found");
  return saveBook(context, book);
}

/** Adds what an earlier import left out. Once that is done there is nothing more to ask for. */
async function refreshWork(context: Context, readerId: string, workId: string) {
  const work = await findWork(context, "id", workId);
  if (!work || work.source === "user") throw new Refusal(404, "not_found");
  // Both have to be there. An empty list of subjects counts as there; only null asks for another
  // try.
  if (work.subjects && work.import_completed_at) return { workId };
  await limitRate(context, "refresh_book", readerId, 60, 60);

  const openLibraryId = work.open_library_work_id;
  // Falsy for a work without an Open Library id, and spreading that below adds no fields. An error
  // thrown here skips the save, so the work can be refreshed again.
  const book = openLibraryId && (await readOpenLibraryWork(context, openLibraryId));
  // Also without an answer worth keeping: the work then counts as complete.
  await saveBook(context, { ...book, workId });
  return { workId };
}

async function findWork(
  { service }: Context,
  column: "id" | "open_library_work_id",
  value: string,
): Promise<KnownWork | null> {
  // No row gives null, but several rows give an error, so a value may occur only once in its
  // column.
  const { data, error } = await service
    .from("works")
    .select("id,open_library_work_id,source,subjects,import_completed_at")
    .eq(column, value)
    .maybeSingle<KnownWork>();
  if (error) throw error;
  return data;
}

async function limitImports(context: Context, readerId: string): Promise<void> {
  // The minute comes first: a try that it refuses doesn't use up one of the day's 500.
  await limitRate(context, "import_book", readerId, 30, 60);
  await limitRate(context, "import_book_day", readerId, 500, 24 * 60 * 60);
}
