import { Pressable, StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { pickWorkCoverUrl } from "@/catalog/covers";
import { openBookPage } from "@/navigation/navigation";
import { BookCover } from "@/ui/BookCover";
import { useFormatLocale } from "@/ui/formatLocale";
import { longPressFeedback } from "@/ui/longPressFeedback";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { useTheme } from "@/ui/useTheme";

import type { ClubBook } from "../clubs";

interface ClubBookTileProps {
  book: ClubBook;
  width: number;
  /** In Up next, counted from 1. Such a tile also shows its title. */
  place?: number;
  caption?: string | null;
  /** Opens the options of the book, for readers who have any. */
  onOptions?: (book: ClubBook) => void;
}

/** A book of a club by its cover, which opens its page. */
export function ClubBookTile({ book, width, place, caption, onOptions }: ClubBookTileProps) {
  const { t } = useTranslation();
  const locale = useFormatLocale();
  const palette = useTheme();
  const { work_id: workId, works: work } = book;
  const title = work?.title ?? t("clubs.unavailableBook");

  return (
    <Pressable
      role="link"
      aria-label={title}
      disabled={!work && !onOptions}
      onPress={() => work && openBookPage(workId)}
      {...(onOptions && openByLongPress(t("clubs.bookOptions", { title }), () => onOptions(book)))}
      style={({ pressed }) => [styles.tile, { width }, pressed && styles.pressed]}
    >
      <View aria-hidden>
        <BookCover url={pickWorkCoverUrl(work?.covers ?? [])} title={title} width={width} />
        {place !== undefined && (
          <View style={[styles.badge, { backgroundColor: palette.accent }]}>
            <ThemedText type="smallBold" themeColor="background" style={styles.place}>
              {place.toLocaleString(locale)}
            </ThemedText>
          </View>
        )}
      </View>
      {place !== undefined && (
        <ThemedText type="small" numberOfLines={2}>
          {title}
        </ThemedText>
      )}
      {caption && (
        <ThemedText type="small" themeColor="textSecondary">
          {caption}
        </ThemedText>
      )}
    </Pressable>
  );
}

/** A long press, a screen reader's action, or in a browser a right click or the menu key. */
function openByLongPress(label: string, open: () => void) {
  return {
    onLongPress() {
      longPressFeedback();
      open();
    },
    accessibilityActions: [{ name: "longpress", label }],
    onAccessibilityAction: open,
    onContextMenu(event: { preventDefault: () => void }) {
      event.preventDefault();
      open();
    },
  };
}

const styles = StyleSheet.create({
  tile: { gap: Spacing.one },
  pressed: { opacity: 0.6 },
  badge: {
    position: "absolute",
    top: Spacing.one,
    left: Spacing.one,
    minWidth: 24,
    height: 24,
    borderRadius: 12,
    justifyContent: "center",
    alignItems: "center",
  },
  place: { fontSize: 12, lineHeight: 16, fontVariant: ["tabular-nums"] },
});
