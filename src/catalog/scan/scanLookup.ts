import type { ShelfLabel } from "@/library/shelfStates";

import type { CatalogIsbnMatch, MissingBookLookup } from "../missingBooks";
import type { IsbnPreview } from "../openLibrary";

/** What an ISBN turned out to be. It is always the ISBN-13 that was asked for. */
export type ScanResult =
  | ({ kind: "catalog"; isbn: string; shelf: ShelfLabel | null } & CatalogIsbnMatch)
  | { kind: "open_library"; isbn: string; shelf: ShelfLabel | null; preview: IsbnPreview }
  /** The missing-book service knows it. */
  | { kind: "isbndb"; isbn: string; preview: IsbnPreview }
  | { kind: "not_found"; isbn: string };

/** Told as the missing-book service is about to be asked, with the reason. */
export type ScanLookupStep = "missing_from_open_library" | "after_rejection";

/** Whom the look-up asks. */
export interface ScanLookupServices {
  findCatalogBook: (isbn: string) => Promise<CatalogIsbnMatch | null>;
  lookUpOpenLibrary: (isbn: string, signal: AbortSignal) => Promise<IsbnPreview | null>;
  lookUpMissingBook: (isbn: string, rejectedEditionId?: string) => Promise<MissingBookLookup>;
  shelfForWork: (workId: string) => Promise<ShelfLabel | null>;
  shelfForOpenLibraryWork: (workKey: string) => Promise<ShelfLabel | null>;
}

type ReportStep = (step: ScanLookupStep) => void;

/** Asks the catalog, then Open Library, then the missing-book service. */
export async function lookUpScannedIsbn(
  isbn: string,
  services: ScanLookupServices,
  signal: AbortSignal,
  onStep?: ReportStep,
): Promise<ScanResult> {
  const match = await services.findCatalogBook(isbn);
  if (match) return toCatalogResult(isbn, match, services);

  stopIfAborted(signal);
  const preview = await services.lookUpOpenLibrary(isbn, signal);
  if (preview) {
    const workKey = preview.openLibraryWorkKey;
    const shelf = workKey ? await quietly(services.shelfForOpenLibraryWork(workKey)) : null;
    return { kind: "open_library", isbn, preview, shelf };
  }

  stopIfAborted(signal);
  onStep?.("missing_from_open_library");
  return toResult(isbn, await services.lookUpMissingBook(isbn), services);
}

/** Open Library's book wasn't the reader's, so the missing-book service is asked for another. */
export async function lookUpAfterRejection(
  isbn: string,
  rejectedEditionId: string | undefined,
  services: ScanLookupServices,
  onStep?: ReportStep,
): Promise<ScanResult> {
  onStep?.("after_rejection");
  return toResult(isbn, await services.lookUpMissingBook(isbn, rejectedEditionId), services);
}

async function toResult(
  isbn: string,
  answer: MissingBookLookup,
  services: ScanLookupServices,
): Promise<ScanResult> {
  if (answer.status === "found") return { kind: "isbndb", isbn, preview: answer.preview };
  const match = answer.status === "catalog" ? await services.findCatalogBook(isbn) : null;
  return match ? toCatalogResult(isbn, match, services) : { kind: "not_found", isbn };
}

async function toCatalogResult(
  isbn: string,
  match: CatalogIsbnMatch,
  services: ScanLookupServices,
): Promise<ScanResult> {
  const shelf = await quietly(services.shelfForWork(match.workId));
  return { kind: "catalog", isbn, ...match, shelf };
}

/** The book is worth showing even when its shelf can't be read. */
function quietly<Value>(reading: Promise<Value>): Promise<Value | null> {
  return reading.catch(() => null);
}

// The phone's own `throwIfAborted` is missing.
function stopIfAborted({ aborted, reason }: AbortSignal): void {
  if (aborted) throw reason instanceof Error ? reason : new Error("The look-up was dropped.");
}
