import { Pressable, StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { openBookPage } from "@/navigation/navigation";
import { BookCover } from "@/ui/BookCover";
import { useCounted } from "@/ui/formatLocale";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { useTheme } from "@/ui/useTheme";

import type { ReadingStats, YearBook } from "../records";
import { getSlowestRead } from "../yearBooks";
import { FigureRow } from "./FigureRow";
import type { ShowBooks } from "./YearBooksSheet";

interface HighlightsProps {
  stats: ReadingStats;
  books: readonly YearBook[] | undefined;
  onShowBooks: ShowBooks;
}

/** The books that stand out, and how many were new, read again or left. */
export function Highlights({ stats, books, onShowBooks }: HighlightsProps) {
  const { t } = useTranslation();
  const cards = useHighlightCards(stats, books);
  const counts = useHighlightCounts(stats, books);
  if (cards.length === 0 && counts.length === 0) return null;

  return (
    <View style={styles.section}>
      <ThemedText type="smallBold" role="heading">
        {t("stats.highlights.title")}
      </ThemedText>
      {cards.length > 0 && (
        <View style={styles.cards}>
          {cards.map((card) => (
            <HighlightCard key={card.label} card={card} books={books} />
          ))}
        </View>
      )}
      {counts.length > 0 && (
        <View>
          {counts.map(({ label, value, books: behind }) => (
            <FigureRow
              key={label}
              label={label}
              value={value}
              onPress={
                behind.length > 0 ? () => onShowBooks({ title: label, books: behind }) : undefined
              }
            />
          ))}
        </View>
      )}
    </View>
  );
}

interface Card {
  label: string;
  workId: string;
  title: string;
  detail: string;
}

function useHighlightCards(stats: ReadingStats, books: readonly YearBook[] = []): Card[] {
  const { t } = useTranslation();
  const counted = useCounted();
  const { longest, shortest, oldest } = stats;
  const slowest = getSlowestRead(books);
  const cards: Card[] = [];

  if (longest) {
    const detail = t("stats.highlights.pages", counted(longest.pages));
    cards.push({ ...longest, label: t("stats.highlights.longest"), detail });
  }
  if (shortest && shortest.workId !== longest?.workId) {
    const detail = t("stats.highlights.pages", counted(shortest.pages));
    cards.push({ ...shortest, label: t("stats.highlights.shortest"), detail });
  }
  if (oldest) {
    const detail = t("stats.highlights.published", { year: oldest.year });
    cards.push({ ...oldest, label: t("stats.highlights.oldest"), detail });
  }
  if (slowest) {
    const { work_id: workId, title } = slowest.book;
    const detail = t("stats.highlights.days", counted(slowest.days));
    cards.push({ workId, title, label: t("stats.highlights.slowest"), detail });
  }
  return cards;
}

interface Count {
  label: string;
  value: string;
  /** Those behind it, as far as they are known. */
  books: readonly YearBook[];
}

function useHighlightCounts(stats: ReadingStats, books: readonly YearBook[] = []): Count[] {
  const { t } = useTranslation();
  const counted = useCounted();
  const { rereads, newAuthors, booksStopped, year, years } = stats;
  const counts: Count[] = [];
  const add = (label: string, count: number, isBehind: (book: YearBook) => boolean) =>
    counts.push({ label, value: counted(count).formatted, books: books.filter(isBehind) });

  if (rereads > 0) add(t("stats.highlights.rereads"), rereads, (book) => book.is_reread);
  // In a reader's first year every author is new.
  if (years.some((other) => other < year)) {
    add(t("stats.highlights.newAuthors"), newAuthors, (book) => book.is_first_by_author);
  }
  if (booksStopped > 0) {
    add(t("stats.highlights.stopped"), booksStopped, (book) => book.stopped_on !== null);
  }
  return counts;
}

interface HighlightCardProps {
  card: Card;
  books: readonly YearBook[] | undefined;
}

function HighlightCard({ card: { label, workId, title, detail }, books }: HighlightCardProps) {
  const { backgroundElement } = useTheme();
  const cover = books?.find((book) => book.work_id === workId)?.cover_url;
  return (
    <Pressable
      role="link"
      aria-label={`${label}: ${title}, ${detail}`}
      onPress={() => openBookPage(workId)}
      style={({ pressed }) => [
        styles.card,
        { backgroundColor: backgroundElement },
        pressed && styles.pressed,
      ]}
    >
      {books && (
        <View aria-hidden>
          <BookCover url={cover} title={title} width={36} />
        </View>
      )}
      <View style={styles.texts}>
        <ThemedText type="small" themeColor="textSecondary">
          {label}
        </ThemedText>
        <ThemedText type="smallBold" numberOfLines={2}>
          {title}
        </ThemedText>
        <ThemedText type="small" themeColor="textSecondary">
          {detail}
        </ThemedText>
      </View>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  section: { gap: Spacing.two },
  cards: { flexDirection: "row", flexWrap: "wrap", gap: Spacing.two },
  card: {
    flexGrow: 1,
    flexBasis: 150,
    flexDirection: "row",
    gap: Spacing.two,
    padding: Spacing.two,
    borderRadius: Spacing.two,
  },
  texts: { flex: 1 },
  pressed: { opacity: 0.7 },
});
