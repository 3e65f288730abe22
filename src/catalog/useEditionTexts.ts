import { useTranslation } from "@/backend/i18n";
import { joinParts } from "@/backend/text";
import { toBookFormat } from "@/library/formats";

import type { Edition } from "./editions";
import { useLanguageName } from "./languageNames";

/** What there is to say of an edition, piece by piece and, as `description`, in one line. */
export function useEditionTexts(edition: Edition) {
  const { t } = useTranslation();
  const format = toBookFormat(edition.format);
  const texts = {
    // A year is a name, not an amount: it has no thousands.
    year: edition.publishedYear === null ? null : String(edition.publishedYear),
    format: format && t(`book.format.${format}`),
    language: useLanguageName(edition.language),
    isbn: edition.isbn13 ?? edition.isbn10,
  };
  const { title, name, publisher } = edition;
  const description =
    joinParts(title, name, publisher, texts.year, texts.format, texts.language, texts.isbn) ||
    t("book.editionUnknown");
  return { ...texts, description };
}
