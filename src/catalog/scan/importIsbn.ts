import i18n from "@/backend/i18n";

import { BookNotFoundError, type ImportedBook, importBook } from "../imports";

/** Brings Open Library's book into the catalog, and says in words when it has none any more. */
export async function importIsbn(isbn: string): Promise<ImportedBook> {
  return importBook({ isbn }).catch((error: unknown) => {
    throw error instanceof BookNotFoundError ? toNotFound(isbn, { cause: error }) : error;
  });
}

export function toNotFound(isbn: string, options?: ErrorOptions): Error {
  return new Error(i18n.t("scan.notFound", { isbn }), options);
}
