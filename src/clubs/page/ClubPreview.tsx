import { useTranslation } from "react-i18next";
import { Pressable, StyleSheet, View } from "react-native";

import { openPage } from "@/shell/navigation";
import { BookLine } from "@/ui/BookLine";
import { Spacing } from "@/ui/theme";

import type { ClubPreviewBook } from "../clubs";
import { ClubSectionTitle } from "./ClubSectionTitle";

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
        {group.map(({ work_id: workId, ...book }, index) => (
          <Pressable
            // A club may have read a book twice.
            key={`${index} ${workId}`}
            role="link"
            onPress={() => openPage({ pathname: "/book/[workId]", params: { workId } })}
            style={({ pressed }) => [styles.row, pressed && styles.pressed]}
          >
            <BookLine
              title={book.title}
              author={book.authors.join(", ")}
              coverUrl={book.cover_url}
            />
          </Pressable>
        ))}
      </View>
    );
  });
}

const styles = StyleSheet.create({
  row: { paddingVertical: Spacing.two },
  pressed: { opacity: 0.7 },
});
