import { dataOf, FunctionError, invokeFunction } from "@/backend/calls";
import { supabase } from "@/backend/client";
import i18n from "@/backend/i18n";

import { ImportRateLimitedError } from "./imports";
import { toIsbn10, toIsbn13 } from "./isbn";
import type { IsbnPreview } from "./openLibrary";
import { SUMMARY_COLUMNS, toWorkSummary } from "./works";

export class MissingBookUnavailableError extends Error {
  constructor(options?: ErrorOptions) {
    super(i18n.t("scan.lookupUnavailable"), options);
    this.name = "MissingBookUnavailableError";
  }
}

/** Another reader has typed the book in, and nobody else sees it yet. */
export class PendingReviewError extends Error {
  constructor(options?: ErrorOptions) {
    super(i18n.t("scan.pendingReview"), options);
    this.name = "PendingReviewError";
  }
}

export interface CatalogIsbnMatch {
  workId: string;
  editionId: string;
  format: string | null;
  preview: IsbnPreview;
}

/** The catalog's edition with this ISBN-13, a reviewed one before others. */
export async function findCatalogBookByIsbn(isbn: string): Promise<CatalogIsbnMatch | null> {
  const isbn13 = toIsbn13(isbn);
  if (!isbn13) return null;
  const isbn10 = toIsbn10(isbn13);
  const editions = dataOf(
    await supabase
      .from("editions")
      .select(`id,title,publisher,published_year,format,status,works!inner(${SUMMARY_COLUMNS})`)
      .or([`isbn_13.eq.${isbn13}`, ...(isbn10 ? [`isbn_10.eq.${isbn10}`] : [])].join(","))
      .limit(5),
  );
  const edition = editions.find(({ status }) => status === "verified") ?? editions[0];
  if (!edition) return null;
  const work = toWorkSummary(edition.works);
  return {
    workId: work.workId,
    editionId: edition.id,
    format: edition.format,
    preview: {
      isbn,
      title: edition.title ?? work.title,
      authors: work.authors,
      publisher: edition.publisher,
      year: edition.published_year,
      coverUrl: work.coverUrl,
    },
  };
}

interface MissingBookReply {
  isbn13: string;
  title: string;
  authors: string[];
  publisher: string | null;
  year: number | null;
  coverUrl: string | null;
}

export type MissingBookLookup =
  /** "catalog": the catalog has it after all. */
  { status: "found"; preview: IsbnPreview } | { status: "catalog" | "not_found" };

/** Asks for an ISBN that neither the catalog nor Open Library has, or whose match was turned down. */
export async function lookUpMissingBook(
  isbn: string,
  rejectedEditionId?: string,
): Promise<MissingBookLookup> {
  const rejected = rejectedEditionId && {
    openLibraryEditionId: rejectedEditionId,
    reason: "different_book",
  };
  const reply = await ask<{ status?: string; book?: MissingBookReply }>({
    isbn,
    ...(rejected && { rejected }),
  });
  if (reply.status === "found" && reply.book) {
    return { status: "found", preview: toPreview(reply.book) };
  }
  return { status: reply.status === "catalog" ? "catalog" : "not_found" };
}

export async function searchMissingBooks(query: string): Promise<IsbnPreview[]> {
  const reply = await ask<{ books?: MissingBookReply[] }>({ action: "search", query });
  if (!Array.isArray(reply.books)) throw new Error(i18n.t("scan.lookupFailed"));
  return reply.books.map(toPreview);
}

/** Puts the book into the catalog; null when the service no longer has it. */
export async function addMissingBook(
  isbn: string,
): Promise<{ workId: string; editionId: string } | null> {
  const reply = await ask<{ status?: string; workId: string; editionId: string }>({
    action: "add",
    isbn,
  });
  if (reply.status === "not_found") return null;
  return { workId: reply.workId, editionId: reply.editionId };
}

function toPreview({ isbn13, ...book }: MissingBookReply): IsbnPreview {
  return { isbn: isbn13, ...book };
}

async function ask<Reply>(body: Record<string, unknown>): Promise<Reply> {
  const reply = await invokeFunction<Reply | null>("look-up-missing-book", body).catch(
    (error: unknown) => {
      throw error instanceof FunctionError ? toLookupError(error) : error;
    },
  );
  if (!reply) throw new Error(i18n.t("scan.lookupFailed"));
  return reply;
}

function toLookupError(error: FunctionError): Error {
  const options = { cause: error };
  if (error.status === 429) return new ImportRateLimitedError(options);
  if (error.status === 503) return new MissingBookUnavailableError(options);
  if (error.code === "isbn_pending_review") return new PendingReviewError(options);
  return new Error(i18n.t("scan.lookupFailed"), options);
}
