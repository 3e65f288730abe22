import i18n from "@/backend/i18n";

import { cleanIsbn, isValidIsbn } from "./isbn";

/** The fields of the form, as typed. */
export interface BookFields {
  title: string;
  authors: string;
  isbn: string;
  publisher: string;
  year: string;
}

export interface CheckedBook extends Omit<BookFields, "authors"> {
  authors: string[];
}

/** The typed book, ready to be sent; throws what the reader has to mend first. */
export function checkBook(fields: BookFields): CheckedBook {
  const title = fields.title.trim();
  const authors = fields.authors
    .split(",")
    .map((name) => name.trim())
    .filter(Boolean);
  const isbn = cleanIsbn(fields.isbn);
  const year = fields.year.trim();

  if (!title) throw new Error(i18n.t("addBook.errors.titleRequired"));
  if (authors.length === 0) throw new Error(i18n.t("addBook.errors.authorRequired"));
  checkEdition({ isbn, year });
  return { title, authors, isbn, publisher: fields.publisher.trim(), year };
}

/** Throws what is wrong with the numbers of an edition, which may both be missing. */
export function checkEdition({ isbn, year }: Pick<BookFields, "isbn" | "year">): void {
  if (isbn.trim() && !isValidIsbn(isbn)) throw new Error(i18n.t("addBook.errors.invalidIsbn"));
  if (!/^([1-9]\d{3})?$/.test(year.trim())) throw new Error(i18n.t("addBook.errors.invalidYear"));
}
