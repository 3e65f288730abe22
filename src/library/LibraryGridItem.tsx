import { Pressable, StyleSheet, View } from "react-native";

import { openPage } from "@/shell/navigation";
import { BookCover } from "@/ui/BookCover";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";

import type { LibraryBook } from "./books";

interface LibraryGridItemProps {
  book: LibraryBook;
  width: number;
  /** The cover alone. */
  isCompact?: boolean;
}

/** One book in a grid of covers or on a shelf. */
export function LibraryGridItem({ book, width, isCompact = false }: LibraryGridItemProps) {
  const authors = book.authors.join(", ");

  return (
    <Pressable
      role="button"
      aria-label={book.title}
      onPress={() => openPage({ pathname: "/book/[workId]", params: { workId: book.workId } })}
      style={({ pressed }) => [{ width }, pressed && styles.pressed]}
    >
      <BookCover url={book.coverUrl} title={book.title} author={authors} width={width} />
      {!isCompact && (
        <View style={styles.heading}>
          <ThemedText type="smallBold" numberOfLines={2}>
            {book.title}
          </ThemedText>
          {authors !== "" && (
            <ThemedText type="small" themeColor="textSecondary" numberOfLines={1}>
              {authors}
            </ThemedText>
          )}
        </View>
      )}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  heading: { marginTop: Spacing.two, minHeight: 60 },
  pressed: { opacity: 0.7 },
});
