import Heart from "lucide-react-native/icons/heart";
import Library from "lucide-react-native/icons/library";
import { memo } from "react";
import { Pressable, StyleSheet, Text, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { areBrandFontsLoaded, HEADING_FONT } from "@/ui/fonts";
import { Fonts } from "@/ui/theme";
import { useTheme } from "@/ui/useTheme";

import type { LibraryBook } from "../books";
import { selectByLongPress } from "../selectByLongPress";
import {
  getLeanGap,
  getSpineColorIndex,
  getSpineHeight,
  getSpineWidth,
  LEAN_DEGREES,
} from "./spineRules";

const LIGHT_TITLE = "#F6F0E4";
const DARK_TITLE = "#13252B";

/** Cloth and lettering; the same in both palettes, as a book is by day and by night. */
const SPINE_COLORS = [
  { cloth: "#6E2A2A", title: LIGHT_TITLE },
  { cloth: "#2F4A3A", title: LIGHT_TITLE },
  { cloth: "#23395B", title: LIGHT_TITLE },
  { cloth: "#C9963A", title: DARK_TITLE },
  { cloth: "#2C5F63", title: LIGHT_TITLE },
  { cloth: "#5B3A5E", title: LIGHT_TITLE },
  { cloth: "#D9C9A3", title: DARK_TITLE },
  { cloth: "#48555C", title: LIGHT_TITLE },
  { cloth: "#9A4A2A", title: LIGHT_TITLE },
  { cloth: "#8A9A5B", title: DARK_TITLE },
] as const;

const TITLE_MARGIN = 7;
const MARK_SIZE = 10;
const MARK_GAP = 3;

interface BookSpineProps {
  book: LibraryBook;
  pageCount: number | null | undefined;
  isFavorite: boolean;
  isLeaning: boolean;
  accessibilityLabel: string;
  onOpen: (book: LibraryBook) => void;
  onLongPress?: (book: LibraryBook) => void;
}

/** A book as it stands on a shelf: the thicker, the more pages it has. */
// Remembered, since a list draws all its rows again whenever one of them changes.
export const BookSpine = memo(function BookSpine({
  book,
  pageCount,
  isFavorite,
  isLeaning,
  accessibilityLabel,
  onOpen,
  onLongPress,
}: BookSpineProps) {
  const { t } = useTranslation();
  const { border } = useTheme();
  const width = getSpineWidth(pageCount);
  const height = getSpineHeight(book.workId);
  const colors = SPINE_COLORS[getSpineColorIndex(book.workId, SPINE_COLORS.length)];

  const isWanted = book.wantsToOwn === true;
  const markCount = Number(isWanted) + Number(isFavorite);
  const markRoom = markCount === 0 ? 0 : MARK_GAP + (MARK_SIZE + MARK_GAP) * markCount;
  const titleLength = height - 2 * TITLE_MARGIN - markRoom;

  return (
    <Pressable
      role="button"
      aria-label={accessibilityLabel}
      onPress={() => onOpen(book)}
      onLongPress={onLongPress && (() => onLongPress(book))}
      {...selectByLongPress(t, onLongPress && (() => onLongPress(book)))}
      style={({ pressed }) => [
        styles.spine,
        { width, height, backgroundColor: colors?.cloth, borderColor: border },
        isLeaning && [styles.leaning, { marginLeft: getLeanGap(height) }],
        pressed && styles.pressed,
      ]}
    >
      <View aria-hidden style={[styles.titleBox, { width: titleLength, marginBottom: markRoom }]}>
        <Text
          numberOfLines={1}
          allowFontScaling={false}
          style={[
            styles.title,
            {
              color: colors?.title,
              fontFamily: areBrandFontsLoaded() ? HEADING_FONT : Fonts.serif,
              fontSize: Math.min(13, Math.max(9, 0.42 * width)),
            },
          ]}
        >
          {book.title}
        </Text>
      </View>
      {markCount > 0 && (
        <View aria-hidden style={styles.marks}>
          {isWanted && <Library size={MARK_SIZE} color={colors?.title} />}
          {isFavorite && <Heart size={MARK_SIZE} color={colors?.title} fill={colors?.title} />}
        </View>
      )}
    </Pressable>
  );
});

const styles = StyleSheet.create({
  spine: {
    borderWidth: StyleSheet.hairlineWidth,
    borderRadius: 2,
    overflow: "hidden",
    justifyContent: "center",
    alignItems: "center",
  },
  leaning: { transform: [{ rotate: `-${LEAN_DEGREES}deg` }], transformOrigin: "bottom left" },
  pressed: { opacity: 0.7 },
  // Laid out lengthwise and then turned, so that the title runs up the spine.
  titleBox: { transform: [{ rotate: "-90deg" }] },
  title: { textAlign: "center", fontWeight: 500 },
  marks: { position: "absolute", bottom: 6, alignItems: "center", gap: MARK_GAP },
});
