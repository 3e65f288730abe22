import { View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { PickBook } from "@/picks/PickBook";

import type { ClubPreviewBook } from "../clubs";
import { ClubSectionTitle } from "../ClubSectionTitle";

const GROUPS = [
  { status: "current", title: "clubs.current" },
  { status: "upcoming", title: "clubs.upcoming" },
  { status: "finished", title: "clubs.finished" },
] as const;

/** What a club reads, as far as it shows that to everybody. */
export function ClubPreview({ books }: { books: readonly ClubPreviewBook[] }) {
  const { t } = useTranslation();
  return GROUPS.map(({ status, title }) => {
    const group = books.filter((book) => book.status === status);
    if (group.length === 0) return null;
    return (
      <View key={status}>
        <ClubSectionTitle title={t(title)} />
        {group.map((book, index) => (
          // A club may have read a book twice.
          <PickBook key={`${index} ${book.work_id}`} book={book} />
        ))}
      </View>
    );
  });
}
