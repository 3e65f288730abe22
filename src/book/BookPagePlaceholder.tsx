import { StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import type { LibraryBook } from "@/library/books";
import { BookCover } from "@/ui/BookCover";
import { PlaceholderBlock } from "@/ui/PlaceholderBlock";
import { Screen } from "@/ui/Screen";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";

import { RAIL_WIDTH, useBookLayout, WIDE_MAX_WIDTH } from "./bookLayout";

/** The page's shape while it loads, with what the shelf already knows of the book. */
export function BookPagePlaceholder({ book }: { book: LibraryBook | null }) {
  const { t } = useTranslation();
  const { isWide, coverWidth } = useBookLayout();
  const authors = book?.authors.join(", ");

  const cover = book ? (
    <BookCover url={book.coverUrl} title={book.title} author={authors} width={coverWidth} />
  ) : (
    <PlaceholderBlock width={coverWidth} height={Math.round(coverWidth * 1.5)} />
  );
  const titles = (
    <View style={styles.titles}>
      {book ? (
        <ThemedText type="subtitle" style={isWide ? styles.wideTitle : styles.title}>
          {book.title}
        </ThemedText>
      ) : (
        <PlaceholderBlock width="80%" height={28} />
      )}
      {book ? (
        <ThemedText themeColor="textSecondary">{authors}</ThemedText>
      ) : (
        <PlaceholderBlock width="50%" height={18} />
      )}
      <PlaceholderBlock width="40%" height={16} />
    </View>
  );
  const actions = (
    <View role="progressbar" aria-label={t("book.loadingDetails")} style={styles.actions}>
      <PlaceholderBlock height={52} />
      <View style={styles.shortcuts}>
        <PlaceholderBlock height={44} isShared />
        <PlaceholderBlock height={44} isShared />
        <PlaceholderBlock height={44} isShared />
      </View>
    </View>
  );
  const body = (
    <>
      <PlaceholderBlock width="35%" height={22} />
      <PlaceholderBlock height={48} />
      <PlaceholderBlock height={48} />
      <PlaceholderBlock width="45%" height={22} />
      <PlaceholderBlock height={96} />
    </>
  );

  if (!isWide) {
    return (
      <Screen>
        <View style={styles.hero}>
          {cover}
          {titles}
        </View>
        {actions}
        {body}
      </Screen>
    );
  }
  return (
    <Screen maxWidth={WIDE_MAX_WIDTH}>
      <View style={styles.columns}>
        <View style={styles.rail}>
          {cover}
          {actions}
        </View>
        <View style={styles.reading}>
          {titles}
          {body}
        </View>
      </View>
    </Screen>
  );
}

const styles = StyleSheet.create({
  hero: { flexDirection: "row", gap: Spacing.three },
  titles: { flex: 1, gap: Spacing.two },
  title: { fontSize: 22, lineHeight: 28 },
  wideTitle: { fontSize: 30, lineHeight: 36 },
  actions: { gap: Spacing.three },
  shortcuts: { flexDirection: "row", gap: Spacing.two },
  columns: { flexDirection: "row", gap: Spacing.five },
  rail: { width: RAIL_WIDTH, gap: Spacing.three },
  reading: { flex: 1, gap: Spacing.three },
});
