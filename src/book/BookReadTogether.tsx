import { useTranslation } from "@/backend/i18n";
import { isPrivate } from "@/catalog/editions";
import { BookSectionTitle } from "@/library/BookSectionTitle";
import { ReadTogetherSection } from "@/rafts/ReadTogetherSection";

import { BookFriends } from "./BookFriends";
import { useBookPage } from "./bookPage";

export function BookReadTogether() {
  const { t } = useTranslation();
  const { workId, data } = useBookPage();
  const isAlone = isPrivate(data.book);
  const reads = data.sharedReads ?? [];
  if (isAlone && reads.length === 0) return null;
  return (
    <>
      <BookSectionTitle>{t("sharedReads.book.title")}</BookSectionTitle>
      <ReadTogetherSection
        workId={workId}
        reads={reads}
        canStart={!isAlone}
        friends={<BookFriends />}
      />
    </>
  );
}
