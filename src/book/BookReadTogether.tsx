import { useTranslation } from "react-i18next";

import { BookSectionTitle } from "@/library/BookSectionTitle";
import { ReadTogetherSection } from "@/rafts/ReadTogetherSection";

import { BookFriends } from "./BookFriends";
import { useBookPage } from "./bookPage";

export function BookReadTogether() {
  const { t } = useTranslation();
  const { workId, data } = useBookPage();
  return (
    <>
      <BookSectionTitle>{t("sharedReads.book.title")}</BookSectionTitle>
      <ReadTogetherSection
        workId={workId}
        reads={data.sharedReads ?? []}
        friends={<BookFriends />}
      />
    </>
  );
}
