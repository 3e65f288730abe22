/*
 * Puts the fields, values and editions of suggestions into words in the reader's language. A value
 * and the description of an edition both use writeFormat, so a format reads the same in either.
 */
import { useTranslation } from "@/backend/i18n";
import { joinParts } from "@/backend/text";
import type { Edition } from "@/catalog/editions";
import { toBookFormat } from "@/library/formats";

import type { CorrectionField, CorrectionValue } from "./correctionRules";

/** How suggestions and what they are about read. */
export function useCorrectionTexts() {
  const { t } = useTranslation();
  const writeFormat = (value: unknown) => {
    const format = toBookFormat(value);
    // If toBookFormat gives null, so does this, and writeValue then writes the value as it stands.
    return format && t(`book.format.${format}`);
  };
  return {
    nameField: (field: CorrectionField) => t(`book.corrections.fields.${field}`),

    /** Empty for a value that isn't there. */
    writeValue(field: CorrectionField, value: CorrectionValue | null | undefined): string {
      const format = field === "format" ? writeFormat(value) : null;
      // Authors read "Ann Lee, Bo Park". Only null and undefined become empty, so a 0 would still
      // be written.
      return format ?? (Array.isArray(value) ? value.join(", ") : String(value ?? ""));
    },

    describeEdition(edition: Edition | null): string {
      const parts = edition && [
        edition.publisher,
        edition.publishedYear?.toString(),
        writeFormat(edition.format),
        edition.isbn13 ?? edition.isbn10,
      ];
      // The join gives an empty text when there are no parts, which ?? would let through.
      return joinParts(...(parts ?? [])) || t("book.editionUnknown");
    },
  };
}
