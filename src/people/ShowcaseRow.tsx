import Plus from "lucide-react-native/icons/plus";
import { Pressable, StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import type { WorkSummary } from "@/catalog/works";
import { openBookPage, openPage } from "@/navigation/navigation";
import { BookCover } from "@/ui/BookCover";
import { coverTileStyle } from "@/ui/coverTileStyle";
import { useWordFit } from "@/ui/displayPreferences";
import { useFormatLocale } from "@/ui/formatLocale";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { useTheme } from "@/ui/useTheme";

import { SectionHeader } from "./SectionHeader";
import { FAVORITE_BOOK_LIMIT } from "./showcaseRules";
import { useSlotWidth } from "./useSlotWidth";

const SLOT_MAX_WIDTH = 140;
const openPicker = () => openPage("/profile/favorites");

interface ShowcaseRowProps {
  books: readonly WorkSummary[];
  isMe: boolean;
  /** The owner's own title for it. */
  title: string | null;
}

/** The few books that a reader shows off, with room for more on their own profile. */
export function ShowcaseRow({ books, isMe, title }: ShowcaseRowProps) {
  const { t } = useTranslation();
  const locale = useFormatLocale();
  const [width, onRowLayout] = useSlotWidth(SLOT_MAX_WIDTH);
  const prompt = t("profile.favorites.prompt", {
    limit: FAVORITE_BOOK_LIMIT.toLocaleString(locale),
  });
  if (books.length === 0 && !isMe) return null;

  const edit = {
    label: t("profile.favorites.edit"),
    accessibilityLabel: t("profile.favorites.editLabel"),
    onPress: openPicker,
  };
  const emptySlots = isMe ? Math.max(0, FAVORITE_BOOK_LIMIT - books.length) : 0;
  return (
    <View style={styles.section}>
      <SectionHeader
        title={title ?? t("profile.favorites.title")}
        action={isMe && books.length > 0 ? edit : undefined}
      />
      <View style={styles.row} onLayout={onRowLayout}>
        {books.map((book) => (
          <ShownBook key={book.workId} book={book} width={width} />
        ))}
        {Array.from({ length: emptySlots }, (_, slot) => (
          <EmptySlot key={slot} width={width} label={prompt} />
        ))}
      </View>
      {books.length === 0 && (
        <ThemedText type="small" themeColor="textSecondary">
          {prompt}
        </ThemedText>
      )}
    </View>
  );
}

function ShownBook({ book, width }: { book: WorkSummary; width: number }) {
  const { workId, title, authors, coverUrl } = book;
  const fontSize = useWordFit(title, width, 14);
  return (
    <Pressable
      role="button"
      aria-label={title}
      onPress={() => openBookPage(workId)}
      style={(state) => [styles.book, { width }, coverTileStyle(state)]}
    >
      <BookCover url={coverUrl} title={title} author={authors.join(", ")} width={width} />
      <ThemedText type="small" numberOfLines={2} style={{ fontSize }}>
        {title}
      </ThemedText>
    </Pressable>
  );
}

function EmptySlot({ width, label }: { width: number; label: string }) {
  const palette = useTheme();
  return (
    <Pressable
      role="button"
      aria-label={label}
      onPress={openPicker}
      style={({ pressed }) => [
        styles.emptySlot,
        { width, height: Math.round(width * 1.5), borderColor: palette.textSecondary },
        pressed && styles.pressed,
      ]}
    >
      <Plus size={20} color={palette.textSecondary} />
    </Pressable>
  );
}

const styles = StyleSheet.create({
  section: { gap: Spacing.two },
  row: { flexDirection: "row", gap: Spacing.two },
  book: { gap: Spacing.one },
  emptySlot: {
    borderWidth: 1,
    borderStyle: "dashed",
    borderRadius: Spacing.one,
    justifyContent: "center",
    alignItems: "center",
  },
  pressed: { opacity: 0.7 },
});
