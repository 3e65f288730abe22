import { FunctionError, invokeFunction } from "@/backend/calls";
import i18n from "@/backend/i18n";

/** Its message is the bare code: whoever shows it knows what was looked for. */
export class BookNotFoundError extends Error {
  constructor(options?: ErrorOptions) {
    super("not_found", options);
    this.name = "BookNotFoundError";
  }
}

export class ImportRateLimitedError extends Error {
  constructor(options?: ErrorOptions) {
    super(i18n.t("books.import.errors.rateLimited"), options);
    this.name = "ImportRateLimitedError";
  }
}

/** What to import: a hit of Open Library's search, an ISBN, or a known work once more. */
type ImportRequest = { openLibraryWorkId: string } | { isbn: string } | { refreshWorkId: string };

export interface ImportedBook {
  workId: string;
  /** Known when an ISBN was asked for. */
  editionId?: string;
}

export async function importBook(request: ImportRequest): Promise<ImportedBook> {
  const reply = await invokeFunction<ImportedBook | null>("import-book", request).catch(
    (error: unknown) => {
      throw error instanceof FunctionError ? toImportError(error) : error;
    },
  );
  if (!reply) throw new Error("No response from import-book");
  return reply;
}

function toImportError(error: FunctionError): Error {
  const options = { cause: error };
  if (error.status === null) return new Error(i18n.t("books.import.errors.failed"), options);
  if (error.status === 404 || error.code === "not_found") return new BookNotFoundError(options);
  if (error.status === 429) return new ImportRateLimitedError(options);
  const reason = error.status === 504 ? "timeout" : "failed";
  return new Error(i18n.t(`books.import.errors.${reason}`), options);
}

/** Asks for the work's tags in the background; the next opening of its page shows them. */
export function refreshBookTags(workId: string): void {
  importBook({ refreshWorkId: workId }).catch(() => undefined);
}

export async function refreshBookCovers(workId: string): Promise<void> {
  await importBook({ refreshWorkId: workId });
}
