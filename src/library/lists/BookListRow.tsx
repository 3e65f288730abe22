import BookUser from "lucide-react-native/icons/book-user";
import Heart from "lucide-react-native/icons/heart";
import Library from "lucide-react-native/icons/library";
import ListOrdered from "lucide-react-native/icons/list-ordered";
import { memo } from "react";
import { Pressable, StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { BookCover } from "@/ui/BookCover";
import type { IconComponent } from "@/ui/Button";
import { useFormatLocale } from "@/ui/formatLocale";
import { PickMark } from "@/ui/PickMark";
import { pressedState } from "@/ui/pressedState";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { useTheme } from "@/ui/useTheme";

import type { LibraryBook } from "../books";
import { selectByLongPress } from "../selectByLongPress";
import { useBookLabel } from "../useBookLabel";

interface BookListRowProps<Book extends LibraryBook> {
  book: Book;
  caption?: string | null;
  detail?: string | null;
  /** Who reads the book together with the reader. */
  readingWith?: string | null;
  isFavorite?: boolean;
  /** The book's place on a list. */
  number?: number | null;
  /** The other lists that the book is on. */
  onLists?: string | null;
  isSelecting?: boolean;
  isSelected?: boolean;
  onOpen: (book: Book) => void;
  onToggle?: (book: Book) => void;
  onLongPress?: (book: Book) => void;
}

function Row<Book extends LibraryBook>({
  book,
  caption,
  detail,
  readingWith,
  isFavorite = false,
  number,
  onLists,
  isSelecting = false,
  isSelected = false,
  onOpen,
  onToggle,
  onLongPress,
}: BookListRowProps<Book>) {
  const { t } = useTranslation();
  const palette = useTheme();
  const locale = useFormatLocale();
  const label = useBookLabel(book, isFavorite);
  const shownNumber = number?.toLocaleString(locale);

  return (
    <Pressable
      role="button"
      aria-label={
        shownNumber ? t("library.lists.numbered", { number: shownNumber, title: label }) : label
      }
      {...pressedState(isSelecting ? isSelected : undefined)}
      {...(!isSelecting && selectByLongPress(t, onLongPress && (() => onLongPress(book))))}
      onPress={() => (isSelecting ? onToggle?.(book) : onOpen(book))}
      onLongPress={onLongPress && (() => onLongPress(book))}
      style={({ pressed }) => [
        styles.row,
        { borderBottomColor: palette.border },
        isSelecting && styles.selectable,
        isSelected && { backgroundColor: palette.accentSurface },
        pressed && styles.pressed,
      ]}
    >
      {isSelecting && <PickMark isPicked={isSelected} />}
      {shownNumber && (
        <ThemedText type="smallBold" themeColor="textSecondary" style={styles.number}>
          {shownNumber}
        </ThemedText>
      )}
      <View aria-hidden>
        <BookCover
          url={book.coverUrl}
          title={book.title}
          author={book.authors.join(", ")}
          width={40}
        />
      </View>
      <View style={styles.text}>
        <ThemedText type="smallBold" numberOfLines={1}>
          {book.title}
        </ThemedText>
        {book.authors.length > 0 && (
          <ThemedText type="small" themeColor="textSecondary" numberOfLines={1}>
            {book.authors.join(", ")}
          </ThemedText>
        )}
        {Boolean(caption ?? detail) && (
          <ThemedText type="small" themeColor="textSecondary">
            {caption && (
              <ThemedText
                type="small"
                themeColor={book.status === "reading" ? "accent" : "textSecondary"}
              >
                {caption}
              </ThemedText>
            )}
            {caption && detail ? ` ·\u00a0${detail}` : detail}
          </ThemedText>
        )}
        <IconLine icon={BookUser} text={readingWith} lines={2} />
        <IconLine icon={ListOrdered} text={onLists} lines={1} />
      </View>
      {book.wantsToOwn && <Library size={18} color={palette.text} />}
      {isFavorite && <Heart size={18} color={palette.accent} fill={palette.accent} />}
    </Pressable>
  );
}

/** A book in any list of books. Drawn again only when something about this book has changed. */
export const BookListRow = memo(Row) as typeof Row;

function IconLine(props: { icon: IconComponent; text?: string | null; lines: number }) {
  const { textSecondary } = useTheme();
  if (!props.text) return null;
  return (
    <View style={styles.iconLine}>
      <View aria-hidden>
        <props.icon size={14} color={textSecondary} />
      </View>
      <ThemedText
        type="small"
        themeColor="textSecondary"
        numberOfLines={props.lines}
        style={styles.iconText}
      >
        {props.text}
      </ThemedText>
    </View>
  );
}

const styles = StyleSheet.create({
  row: {
    minHeight: 76,
    flexDirection: "row",
    alignItems: "center",
    gap: Spacing.three,
    paddingVertical: Spacing.two,
    borderBottomWidth: StyleSheet.hairlineWidth,
  },
  selectable: { paddingHorizontal: Spacing.two },
  pressed: { opacity: 0.7 },
  number: { minWidth: 28, textAlign: "right", fontVariant: ["tabular-nums"] },
  text: { flex: 1, gap: Spacing.half },
  iconLine: { flexDirection: "row", alignItems: "center", gap: Spacing.one },
  iconText: { flexShrink: 1 },
});
