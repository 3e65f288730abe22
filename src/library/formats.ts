/** The formats of a copy or an edition, shown through the texts under `book.format`. */
export const BOOK_FORMATS = [
  "hardcover",
  "paperback",
  "mass_market",
  "ebook",
  "audiobook",
  "other",
] as const;

export type BookFormat = (typeof BOOK_FORMATS)[number];

export function toBookFormat(value: unknown): BookFormat | null {
  return BOOK_FORMATS.find((format) => format === value) ?? null;
}
