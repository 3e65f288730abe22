import { StyleSheet, View } from "react-native";

import { TextLink } from "@/ui/TextLink";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";

import type { BooksSheetContent, ShowBooks } from "./YearBooksSheet";

interface BooksHeaderProps extends BooksSheetContent {
  /** Names the way to the books; there is none without books. */
  action: string;
  onShowBooks: ShowBooks;
}

/** Names a section and opens the books that it is about, under the same name. */
export function BooksHeader({ title, action, books, onShowBooks }: BooksHeaderProps) {
  return (
    <View style={styles.header}>
      <ThemedText type="smallBold" role="heading" style={styles.title}>
        {title}
      </ThemedText>
      {books.length > 0 && (
        <TextLink label={action} isInText onPress={() => onShowBooks({ title, books })} />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  header: { flexDirection: "row", alignItems: "center", gap: Spacing.three },
  title: { flex: 1 },
});
