import { createSetting } from "@/backend/store";

/** How the books of a place are drawn, in the order of the switch; shown through `library.views`. */
export const BOOKS_VIEWS = ["bookcase", "covers", "list"] as const;
export type BooksView = (typeof BOOKS_VIEWS)[number];

const DEFAULT_BOOKS_VIEW: BooksView = "covers";

export function parseBooksView(stored: string | null): BooksView {
  return BOOKS_VIEWS.find((view) => view === stored) ?? DEFAULT_BOOKS_VIEW;
}

/** The view that the reader chose last on this device. */
export const booksView = createSetting("quillmere.booksView", parseBooksView, DEFAULT_BOOKS_VIEW);
