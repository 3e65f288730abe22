import { useTranslation } from "@/backend/i18n";

import type { LibraryBook } from "./books";

/** The title as a screen reader says it, with the marks that the row only shows. */
export function useBookLabel(book: LibraryBook, isFavorite: boolean): string {
  const { t } = useTranslation();
  const { title } = book;
  if (isFavorite && book.wantsToOwn) return t("library.bookFavoriteWantToOwn", { title });
  if (isFavorite) return t("library.bookFavorite", { title });
  return book.wantsToOwn ? t("library.bookWantToOwn", { title }) : title;
}

/** What is said of a book that shows nothing but its cover or spine. */
export function useBareBookLabel() {
  const { t } = useTranslation();
  return (
    { title }: LibraryBook,
    isFavorite: boolean,
    lines: readonly (string | null | undefined)[],
  ): string =>
    [isFavorite && t("library.favorite"), ...lines].reduce<string>(
      (label, line) => (line ? t("library.coverWithLine", { label, line }) : label),
      title,
    );
}
