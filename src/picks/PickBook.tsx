import { Pressable, StyleSheet } from "react-native";

import { openBookPage } from "@/navigation/navigation";
import { BookLine } from "@/ui/BookLine";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";

import type { ClubPickBook } from "./replies";

interface PickBookProps {
  book: ClubPickBook;
  /** Under the author, such as its votes. */
  detail?: string;
}

/** A book of a club's list, which leads to its page. */
export function PickBook({ book, detail }: PickBookProps) {
  const { work_id: workId, title, authors, cover_url: coverUrl } = book;
  return (
    <Pressable
      role="link"
      onPress={() => openBookPage(workId)}
      style={({ pressed }) => [styles.row, pressed && styles.pressed]}
    >
      <BookLine title={title} author={authors.join(", ")} coverUrl={coverUrl}>
        {detail && (
          <ThemedText type="small" themeColor="textSecondary">
            {detail}
          </ThemedText>
        )}
      </BookLine>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  row: { paddingVertical: Spacing.two },
  pressed: { opacity: 0.7 },
});
