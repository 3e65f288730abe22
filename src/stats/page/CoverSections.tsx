import { Pressable, ScrollView, StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { openBookPage } from "@/navigation/navigation";
import { BookCover } from "@/ui/BookCover";
import { coverTileStyle } from "@/ui/coverTileStyle";
import { useCounted } from "@/ui/formatLocale";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { ThemedView } from "@/ui/ThemedView";

import type { YearBook } from "../records";
import { getFinishedBooks, uniqueByWork } from "../yearBooks";
import { BooksHeader } from "./BooksHeader";
import type { ShowBooks } from "./YearBooksSheet";

const MAX_COVERS = 8;

interface CoverSectionProps {
  year: number;
  books: readonly YearBook[];
  onShowBooks: ShowBooks;
}

/** The covers of what was finished last, and the way to all of them. */
export function FinishedCovers({ year, books, onShowBooks }: CoverSectionProps) {
  const { t } = useTranslation();
  const counted = useCounted();
  const finished = getFinishedBooks(books);
  if (finished.length === 0) return null;
  return (
    <View style={styles.section}>
      <BooksHeader
        title={t("stats.books.finishedIn", { year })}
        action={t("stats.books.seeAll", counted(finished.length))}
        books={finished}
        onShowBooks={onShowBooks}
      />
      <BookCoversRow books={uniqueByWork(finished)} width={56} />
    </View>
  );
}

/** What both the signed-in reader and the one of the page finished. */
export function SharedBooks({ year, books, onShowBooks }: CoverSectionProps) {
  const { t } = useTranslation();
  const counted = useCounted();
  if (books.length === 0) return null;
  return (
    <ThemedView type="backgroundElement" style={[styles.section, styles.card]}>
      <BooksHeader
        title={t("stats.books.bothTitle")}
        action={t("stats.books.seeAll", counted(books.length))}
        books={books}
        onShowBooks={onShowBooks}
      />
      <BookCoversRow books={books} width={44} />
      <ThemedText type="small" themeColor="textSecondary">
        {t("stats.books.bothCount", { ...counted(books.length), year })}
      </ThemedText>
    </ThemedView>
  );
}

function BookCoversRow({ books, width }: { books: readonly YearBook[]; width: number }) {
  return (
    <ScrollView
      horizontal
      showsHorizontalScrollIndicator={false}
      contentContainerStyle={styles.covers}
    >
      {books.slice(0, MAX_COVERS).map((book) => (
        <Pressable
          key={book.reading_id}
          role="link"
          aria-label={book.title}
          onPress={() => openBookPage(book.work_id)}
          style={coverTileStyle}
        >
          <BookCover url={book.cover_url} title={book.title} width={width} />
        </Pressable>
      ))}
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  section: { gap: Spacing.two },
  card: { padding: Spacing.three, borderRadius: Spacing.three },
  covers: { gap: Spacing.two },
});
