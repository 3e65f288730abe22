import ChevronRight from "lucide-react-native/icons/chevron-right";
import { Pressable, StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { GENRE_KEYS, isGenreSlug } from "@/catalog/genres";
import { useCounted } from "@/ui/formatLocale";
import { PressRoom, Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { useTheme } from "@/ui/useTheme";

import type { GenreCount } from "../records";

interface RankedRow {
  label: string;
  books: number;
  onPress?: () => void;
}

/** Counts as bars beside each other, in the order given. Nothing without rows. */
export function RankedList({ title, rows }: { title?: string; rows: readonly RankedRow[] }) {
  if (rows.length === 0) return null;
  const most = Math.max(1, ...rows.map(({ books }) => books));
  const canOpen = rows.some(({ onPress }) => onPress);
  return (
    <View>
      {Boolean(title) && (
        <ThemedText type="smallBold" role="heading" style={styles.title}>
          {title}
        </ThemedText>
      )}
      {rows.map((row) => (
        <RankedBar key={row.label} row={row} share={row.books / most} canOpen={canOpen} />
      ))}
    </View>
  );
}

interface RankedBarProps {
  row: RankedRow;
  /** Of the longest bar. */
  share: number;
  /** Some rows of the list open: the others leave room for the arrow, so that all bars are alike. */
  canOpen: boolean;
}

function RankedBar({ row: { label, books, onPress }, share, canOpen }: RankedBarProps) {
  const { t } = useTranslation();
  const counted = useCounted();
  const { accent, backgroundElement, textSecondary } = useTheme();
  const count = counted(books);
  const spokenLabel = `${label}: ${t("stats.bookCount", count)}`;
  const content = (
    <>
      <ThemedText type="small" numberOfLines={2} style={styles.label}>
        {label}
      </ThemedText>
      <View style={[styles.track, { backgroundColor: backgroundElement }]}>
        <View style={[styles.fill, { width: `${share * 100}%`, backgroundColor: accent }]} />
      </View>
      <ThemedText type="small" style={styles.count}>
        {count.formatted}
      </ThemedText>
      {canOpen && (
        <View aria-hidden style={styles.arrow}>
          {onPress && <ChevronRight size={16} color={textSecondary} />}
        </View>
      )}
    </>
  );

  return onPress ? (
    <Pressable
      role="button"
      aria-label={spokenLabel}
      onPress={onPress}
      style={({ pressed }) => [styles.row, styles.openRow, pressed && styles.pressed]}
    >
      {content}
    </Pressable>
  ) : (
    <View
      accessible
      role="group"
      aria-label={spokenLabel}
      style={[styles.row, canOpen && styles.openRow]}
    >
      {content}
    </View>
  );
}

/** Genres by their names; those that the app doesn't know are left out. */
export function useGenreRows(genres: readonly GenreCount[]) {
  const { t } = useTranslation();
  return genres.flatMap(({ slug, books }) =>
    isGenreSlug(slug) ? { slug, label: t(`discover.genres.${GENRE_KEYS[slug]}`), books } : [],
  );
}

const styles = StyleSheet.create({
  title: { marginBottom: Spacing.one },
  row: {
    minHeight: 32,
    flexDirection: "row",
    alignItems: "center",
    gap: Spacing.two,
    ...PressRoom,
  },
  openRow: { minHeight: 44 },
  pressed: { opacity: 0.7 },
  label: { width: "42%" },
  track: { flex: 1, height: 10, borderRadius: 5, overflow: "hidden" },
  fill: { height: "100%", borderRadius: 5 },
  count: { minWidth: 24, textAlign: "right", fontVariant: ["tabular-nums"] },
  arrow: { width: 16 },
});
