import { FlatList, Pressable, StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { openBookPage } from "@/navigation/navigation";
import { BookCover } from "@/ui/BookCover";
import { coverTileStyle } from "@/ui/coverTileStyle";
import { useTextRoom } from "@/ui/displayPreferences";
import { useFormatLocale } from "@/ui/formatLocale";
import { ProgressBar } from "@/ui/ProgressBar";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";

import type { LibraryBook } from "./books";
import type { ReadingPercents } from "./progress";
import { formatProgressPercent } from "./progressRules";

const MIN_WIDTH = 108;
const MAX_WIDTH = 168;

interface LibraryStripProps {
  books: readonly LibraryBook[];
  /** Books that have one show how far their reader is. */
  percents?: ReadingPercents;
}

/** Books side by side, in one row that scrolls. */
export function LibraryStrip({ books, percents = {} }: LibraryStripProps) {
  const width = Math.min(MAX_WIDTH, Math.round(MIN_WIDTH * useTextRoom()));

  return (
    <FlatList
      horizontal
      keyboardShouldPersistTaps="handled"
      data={books}
      keyExtractor={(book) => book.workId}
      renderItem={({ item }) => (
        <StripBook book={item} width={width} percent={percents[item.workId]} />
      )}
      contentContainerStyle={styles.strip}
    />
  );
}

interface StripBookProps {
  book: LibraryBook;
  width: number;
  percent: number | undefined;
}

function StripBook({ book, width, percent }: StripBookProps) {
  const { t } = useTranslation();
  const locale = useFormatLocale();
  const authors = book.authors.join(", ");

  return (
    <Pressable
      role="button"
      aria-label={book.title}
      onPress={() => openBookPage(book.workId)}
      style={(state) => [{ width }, coverTileStyle(state)]}
    >
      <BookCover url={book.coverUrl} title={book.title} author={authors} width={width} />
      <ThemedText type="smallBold" numberOfLines={2} style={styles.title}>
        {book.title}
      </ThemedText>
      {authors !== "" && (
        <ThemedText type="small" themeColor="textSecondary" numberOfLines={2}>
          {authors}
        </ThemedText>
      )}
      {percent !== undefined && (
        <View style={styles.progress}>
          <ProgressBar percent={percent} label={t("library.myStatus.progressLabel")} isThin />
          <ThemedText type="small" themeColor="accent">
            {formatProgressPercent(percent, locale)}
          </ThemedText>
        </View>
      )}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  strip: { gap: Spacing.three, paddingBottom: Spacing.two },
  title: { marginTop: Spacing.two },
  // At the bottom of the tallest book's texts, so that all bars stand at one height.
  progress: { marginTop: "auto", paddingTop: Spacing.one, gap: Spacing.one },
});
