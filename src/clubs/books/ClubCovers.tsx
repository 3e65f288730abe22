/*
 * Shows covers in wrapping rows under a heading, with a toggle once there are more books than the
 * first few. The parent holds the expanded state and draws the tiles. This code measures the room,
 * works out one tile width and passes it to `renderTile` with the book's place.
 */
import type { ReactElement } from "react";
import { Pressable, StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { useCounted } from "@/ui/formatLocale";
import { useWidth } from "@/ui/hooks";
import { useColumnWidth } from "@/ui/layout";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";

import type { ClubBook } from "../clubs";
import { ClubSectionTitle } from "../ClubSectionTitle";

const GAP = 10;
const WIDEST_TILE = 104;

interface ClubCoversProps {
  title: string;
  books: readonly ClubBook[];
  /**
   * Shown in place of tiles when `books` is empty.
   */
  emptyText?: string;
  /** How many stand there before the reader asks for all. They share one row. */
  firstCount: number;
  isExpanded: boolean;
  onToggle: () => void;
  /**
   * `place` counts from 1, and `width` is the same for all tiles of one render.
   */
  renderTile: (book: ClubBook, place: number, width: number) => ReactElement;
}

/** Covers under a heading. */
export function ClubCovers(props: ClubCoversProps) {
  const { title, books, emptyText, firstCount, isExpanded, onToggle, renderTile } = props;
  const { t } = useTranslation();
  const counted = useCounted();
  const [width, measure] = useWidth(useColumnWidth());
  // The gaps between the first tiles come off before the width is shared out. With a width of 320
  // and a `firstCount` of 3, (320 - 20) / 3 gives 100. At 350 it gives 110, which is capped at 104
  // below. Rounding down matters: tiles a fraction too wide would wrap the last one onto a second
  // row.
  const roomForTile = Math.floor((width - (firstCount - 1) * GAP) / firstCount);
  const tileWidth = Math.min(WIDEST_TILE, roomForTile);
  const toggleLabel = isExpanded
    ? t("clubs.booksTab.showFewer")
    : t("clubs.booksTab.seeAll", counted(books.length));

  return (
    <View>
      <ClubSectionTitle title={title}>
        {books.length > firstCount && (
          <Pressable
            role="button"
            aria-label={`${toggleLabel}: ${title}`}
            aria-expanded={isExpanded}
            onPress={onToggle}
            style={({ pressed }) => [styles.toggle, pressed && styles.pressed]}
          >
            <ThemedText type="smallBold" themeColor="accent">
              {toggleLabel}
            </ThemedText>
          </Pressable>
        )}
      </ClubSectionTitle>
      {books.length === 0 && <ThemedText themeColor="textSecondary">{emptyText}</ThemedText>}
      <View onLayout={measure} style={styles.covers}>
        {books
          .slice(0, isExpanded ? undefined : firstCount)
          .map((book, index) => renderTile(book, index + 1, tileWidth))}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  // Room for the pointer's mark and a focus ring, without moving the text.
  toggle: {
    minHeight: 44,
    justifyContent: "center",
    paddingHorizontal: Spacing.two,
    marginRight: -Spacing.two,
    borderRadius: Spacing.two,
  },
  pressed: { opacity: 0.6 },
  covers: { flexDirection: "row", flexWrap: "wrap", alignItems: "flex-start", gap: GAP },
});
