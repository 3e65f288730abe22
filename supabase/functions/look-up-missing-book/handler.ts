/*
 * Searches ISBNdb by text, looks up one ISBN or adds its book to the catalog. The body is first
 * turned into a function, which runs only once the limit is counted, so a malformed request costs
 * no try and a valid one asks nobody before it is counted. Looking up and adding share `findBook`,
 * which settles whether the catalog, ISBNdb or nobody has the book, and outcomes by ISBN are noted
 * in the database.
 */
import { findIsbn, isIsbn13, saveBook } from "../_shared/catalog.ts";
import type { Context } from "../_shared/context.ts";
import { limitRate } from "../_shared/limits.ts";
import { recordOf } from "../_shared/outside.ts";
import { createHandler, matches, readBody, Refusal } from "../_shared/reply.ts";
import { readIsbndbBook, searchIsbndb, toMissingBook, toOutsideBook } from "./isbndb.ts";

/** Looks for books that neither the catalog nor Open Library has. */
export const handle = createHandler(async (request, context) => {
  const reader = await context.requireReader(request);
  const body = await readBody(request);
  const answer = chooseAnswer(context, reader.id, body);
  if (!answer) throw new Refusal(400, "invalid_request");
  await limitRate(context, "look_up_missing_book", reader.id, 60, 60 * 60);
  return answer();
});

function chooseAnswer(context: Context, readerId: string, body: Record<string, unknown>) {
  const { action, isbn, query, rejected } = body;
  if (action === "search") {
    // Counts code points, not UTF-16 units: three emoji have a `length` of 6 but count as 3 here.
    const length = typeof query === "string" ? Array.from(query.trim()).length : 0;
    if (length < 3 || length > 150) return null;
    return async () => ({ books: await searchIsbndb(context, String(query).trim()) });
  }
  if (!isIsbn13(isbn)) return null;
  if (action === "add") return () => addBook(context, readerId, isbn);
  if (action !== undefined) return null;
  // Only a missing `rejected` means a plain lookup. Null becomes an empty record, fails the
  // edition check and is refused.
  if (rejected === undefined) return () => lookUp(context, readerId, isbn);

  const { openLibraryEditionId, reason } = recordOf(rejected);
  const isEdition = matches(openLibraryEditionId, /^OL\d{1,12}M$/);
  if (!isEdition || (reason !== "different_book" && reason !== "wrong_details")) return null;
  return async () => {
    // Awaited before the lookup, so a rejection that can't be stored ends the request with an
    // error.
    await callService(context, "service_reject_match", {
      p_isbn: isbn,
      p_edition: openLibraryEditionId,
      p_reason: reason,
    });
    return lookUp(context, readerId, isbn);
  };
}

async function lookUp(context: Context, readerId: string, isbn: string) {
  const { known, book } = await findBook(context, readerId, isbn);
  if (known) return { status: "catalog" };
  if (!book) return { status: "not_found" };
  await noteLookup(context, isbn, "found");
  return { status: "found", book: toMissingBook(book) };
}

async function addBook(context: Context, readerId: string, isbn: string) {
  const { known, book } = await findBook(context, readerId, isbn);
  if (known) return { workId: known.workId, editionId: known.editionId };
  if (!book) return { status: "not_found" };
  // Saved before it is noted, so a save that fails leaves no "created" behind.
  const added = await saveBook(context, toOutsideBook(book));
  await noteLookup(context, isbn, "created");
  return added;
}

/**
 * The catalog's edition, when the reader may see it, else the book of ISBNdb. What somebody typed in stays a secret
 * until it is reviewed, and keeps the ISBN from others only when nobody else knows it.
 */
async function findBook(context: Context, readerId: string, isbn: string) {
  // Kept even when the reader may not see it: if ISBNdb has no book either, it decides between a
  // refusal and "not_found".
  const known = await findIsbn(context, readerId, isbn);
  if (known?.isVisible) {
    await noteLookup(context, isbn, "in_catalog");
    return { known };
  }
  const book = await readIsbndbBook(context, isbn);
  // Not noted here, since the callers differ: `lookUp` notes "found", `addBook` notes "created".
  if (book) return { book };
  // Has to come before the refusal below, or a pending ISBN would go unnoted.
  await noteLookup(context, isbn, known ? "pending_review" : "not_found");
  if (known) throw new Refusal(409, "isbn_pending_review");
  return {};
}

function noteLookup(context: Context, isbn: string, result: string): Promise<void> {
  return callService(context, "service_note_lookup", { p_isbn: isbn, p_result: result });
}

async function callService({ service }: Context, name: string, args: object): Promise<void> {
  const { error } = await service.rpc(name, args);
  if (error) throw error;
}
