import ChevronRight from "lucide-react-native/icons/chevron-right";
import { useDeferredValue } from "react";
import { Pressable, StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { joinParts } from "@/backend/text";
import { openBookPage } from "@/navigation/navigation";
import { BookLine } from "@/ui/BookLine";
import { BottomSheet } from "@/ui/BottomSheet";
import { useCounted, useFormatLocale } from "@/ui/formatLocale";
import { formatPartialDay } from "@/ui/partialDay";
import { StarRatingDisplay } from "@/ui/StarRating";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { useTheme } from "@/ui/useTheme";

import type { YearBook } from "../records";

/** The books behind a figure, and its name. */
export interface BooksSheetContent {
  title: string;
  books: readonly YearBook[];
}

/** Opens the sheet with them. Nothing happens without any. */
export type ShowBooks = (content: BooksSheetContent) => void;

/** As many rows as the first look takes. */
const FIRST_ROWS = 12;

interface YearBooksSheetProps {
  /** Null while the sheet is closed. */
  sheet: BooksSheetContent | null;
  onClose: () => void;
}

export function YearBooksSheet({ sheet, onClose }: YearBooksSheetProps) {
  function open(workId: string) {
    onClose();
    openBookPage(workId);
  }
  return (
    <BottomSheet visible={sheet !== null} title={sheet?.title ?? ""} onClose={onClose}>
      {sheet && <BookRows books={sheet.books} onOpen={open} />}
    </BottomSheet>
  );
}

interface BookRowsProps {
  books: readonly YearBook[];
  onOpen: (workId: string) => void;
}

function BookRows({ books, onOpen }: BookRowsProps) {
  const { t } = useTranslation();
  const counted = useCounted();
  // The sheet of a long list opens at once, and fills while it slides in.
  const shown = useDeferredValue(books, books.slice(0, FIRST_ROWS));

  const count = t("stats.bookCount", counted(books.length));
  const hasAllPages = books.every((book) => book.pages !== null && book.finished_on !== null);
  const pages = books.reduce((sum, book) => sum + (book.pages ?? 0), 0);
  return (
    <View>
      <ThemedText type="small" themeColor="textSecondary">
        {hasAllPages && books.length > 0
          ? joinParts(count, t("stats.summary.pages", counted(pages)))
          : count}
      </ThemedText>
      {shown.map((book) => (
        <BookRow key={book.reading_id} book={book} onPress={() => onOpen(book.work_id)} />
      ))}
    </View>
  );
}

function BookRow({ book, onPress }: { book: YearBook; onPress: () => void }) {
  const { border, textSecondary } = useTheme();
  const authors = book.authors.join(", ");
  const ending = useEnding(book);
  return (
    <Pressable
      role="link"
      aria-label={[book.title, authors, ending].filter(Boolean).join(", ")}
      onPress={onPress}
      style={({ pressed }) => [
        styles.row,
        { borderBottomColor: border },
        pressed && styles.pressed,
      ]}
    >
      <BookLine
        title={book.title}
        author={authors}
        coverUrl={book.cover_url}
        coverWidth={40}
        end={
          <View aria-hidden>
            <ChevronRight size={18} color={textSecondary} />
          </View>
        }
      >
        <View style={styles.ending}>
          <ThemedText type="small" themeColor="textSecondary">
            {ending}
          </ThemedText>
          {book.stars !== null && <StarRatingDisplay stars={book.stars} size={12} />}
        </View>
      </BookLine>
    </Pressable>
  );
}

/** "Finished Mar 3, 2025 · Re-read" */
function useEnding(book: YearBook): string {
  const { t } = useTranslation();
  const locale = useFormatLocale();
  const date = book.finished_on
    ? t("stats.books.finishedOn", {
        date: formatPartialDay(
          { on: book.finished_on, precision: book.finished_on_precision },
          locale,
        ),
      })
    : t("stats.books.stoppedOn", {
        date: formatPartialDay({ on: book.stopped_on ?? "", precision: "day" }, locale),
      });
  return joinParts(date, book.is_reread && t("stats.books.reread"));
}

const styles = StyleSheet.create({
  row: { paddingVertical: Spacing.two, borderBottomWidth: StyleSheet.hairlineWidth },
  pressed: { opacity: 0.7 },
  ending: { flexDirection: "row", flexWrap: "wrap", alignItems: "center", columnGap: Spacing.two },
});
