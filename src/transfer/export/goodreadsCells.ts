import { cleanIsbn } from "@/catalog/isbn";
import type { BookFormat } from "@/library/formats";

/** Whole stars, of which half ones become the next; 0 means unrated. */
export function goodreadsStars(rating: number | null): number {
  if (rating === null || rating <= 0) return 0;
  return Math.min(Math.max(Math.floor(rating + 0.5), 1), 5);
}

export function goodreadsDate(moment: string | null | undefined): string {
  const [, year, month, day] = /^(\d{4})-(\d\d)-(\d\d)/.exec(moment ?? "") ?? [];
  return year ? `${year}/${month}/${day}` : "";
}

/** "Ursula K. Le Guin" becomes "Guin, Ursula K. Le". */
export function lastFirst(name: string): string {
  const parts = name.trim().split(/\s+/);
  const last = parts.pop() ?? "";
  return parts.length > 0 ? `${last}, ${parts.join(" ")}` : last;
}

export function toShelfName(listName: string): string {
  return listName
    .trim()
    .toLocaleLowerCase()
    .replace(/[\s,]+/g, "-");
}

/** A formula, so that spreadsheets keep a leading zero. It runs, hence nothing but an ISBN may stand in it. */
export function isbnCell(isbn: string | null): string {
  return `="${cleanIsbn(isbn ?? "")}"`;
}

/**
 * Whatever else begins like a formula stands behind a tab, since others can write a book's title: so it stays a text.
 * The import trims the tab off.
 */
export function safeCell(text: string): string {
  return /^(?!="[\dX]*"$)[=+\-@＝＋－＠]/.test(text) ? `\t${text}` : text;
}

/**
 * Reviews and notes are read as HTML. Ours are plain text, in which whatever looks like a tag or like a
 * reference to a character has to be written so that it comes out as it is.
 */
export function htmlCell(text: string): string {
  const cell = text.replace(/&(?=(?:#\d+|#x[\da-f]+|[a-z]+);)/gi, "&amp;");
  const lastTagEnd = cell.lastIndexOf(">");
  return cell.replace(/</g, (bracket, index: number) => (index < lastTagEnd ? "&lt;" : bracket));
}

const BINDINGS = new Map<unknown, string>([
  ["hardcover", "Hardcover"],
  ["paperback", "Paperback"],
  ["mass_market", "Mass Market Paperback"],
  ["ebook", "ebook"],
  ["audiobook", "Audiobook"],
] satisfies [BookFormat, string][]);

export function bindingCell(format: unknown): string {
  return BINDINGS.get(format) ?? "";
}
