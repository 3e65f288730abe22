import { useTranslation } from "@/backend/i18n";
import { joinParts } from "@/backend/text";
import type { ShelfLabel } from "@/library/shelfStates";
import { useCounted } from "@/ui/formatLocale";

import { BookRow } from "./BookRow";
import type { SearchListing } from "./catalogSearch";

export interface BookSearchRowProps {
  book: SearchListing;
  onPress: () => void;
  /** It is being brought into the catalog. */
  isOpening: boolean;
  shelfLabel?: ShelfLabel | null;
}

/** A search result of any source. */
export function BookSearchRow({ book, ...row }: BookSearchRowProps) {
  const { t } = useTranslation();
  const counted = useCounted();
  const authors = book.authors.join(", ") || t("discover.unknownAuthor");

  return (
    <BookRow
      title={book.title}
      coverUrl={book.coverUrl}
      details={[
        joinParts(authors, book.firstPublishYear?.toString()),
        book.editionCount > 0 ? t("discover.editionCount", counted(book.editionCount)) : null,
      ]}
      {...row}
    />
  );
}
