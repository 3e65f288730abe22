import Check from "lucide-react-native/icons/check";
import Heart from "lucide-react-native/icons/heart";
import Library from "lucide-react-native/icons/library";
import { memo } from "react";
import { Pressable, StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { openBookPage } from "@/navigation/navigation";
import { BookCover } from "@/ui/BookCover";
import { coverTileStyle } from "@/ui/coverTileStyle";
import { pressedState } from "@/ui/pressedState";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { useTheme } from "@/ui/useTheme";

import type { LibraryBook } from "./books";
import { selectByLongPress } from "./selectByLongPress";
import { useBareBookLabel, useBookLabel } from "./useBookLabel";

interface LibraryGridItemProps {
  book: LibraryBook;
  width: number;
  /** The cover alone; the texts are then only spoken. */
  isCompact?: boolean;
  caption?: string | null;
  detail?: string | null;
  isFavorite?: boolean;
  /** How far its reader is, shown over a compact cover. */
  progressPercent?: number | null;
  progressLabel?: string | null;
  isSelecting?: boolean;
  isSelected?: boolean;
  /** Without it a press opens the book's page. */
  onOpen?: (book: LibraryBook) => void;
  onLongPress?: (book: LibraryBook) => void;
  onToggleSelected?: (book: LibraryBook) => void;
}

/** One book in a grid of covers or on a shelf. */
// Remembered, since a list draws all its rows again whenever one of them changes.
export const LibraryGridItem = memo(function LibraryGridItem({
  book,
  width,
  isCompact = false,
  caption,
  detail,
  isFavorite = false,
  progressPercent,
  progressLabel,
  isSelecting = false,
  isSelected = false,
  onOpen = openBook,
  onLongPress,
  onToggleSelected,
}: LibraryGridItemProps) {
  const { t } = useTranslation();
  const palette = useTheme();
  const authors = book.authors.join(", ");

  const label = useBookLabel(book, isFavorite);
  const bareLabel = useBareBookLabel()(book, isFavorite, [caption, detail]);
  const isWanted = book.wantsToOwn === true;

  return (
    <Pressable
      role="button"
      aria-label={isCompact ? bareLabel : label}
      {...pressedState(isSelecting ? isSelected : undefined)}
      onPress={() => (isSelecting ? onToggleSelected?.(book) : onOpen(book))}
      onLongPress={onLongPress && (() => onLongPress(book))}
      {...(!isSelecting && selectByLongPress(t, onLongPress && (() => onLongPress(book))))}
      style={(state) => [{ width }, coverTileStyle(state)]}
    >
      {isSelected && (
        <View
          style={[
            styles.selectionFrame,
            { backgroundColor: palette.accentSurface, borderColor: palette.accent },
          ]}
        />
      )}
      <View aria-hidden>
        <BookCover url={book.coverUrl} title={book.title} author={authors} width={width} />
        {isSelecting && <SelectMark isSelected={isSelected} />}
        <Marks isCompact={isCompact} isWanted={isWanted} isFavorite={isFavorite} />
        {isCompact && typeof progressPercent === "number" && (
          <ProgressStrip percent={progressPercent} label={progressLabel} />
        )}
      </View>
      {!isCompact && (
        <>
          <View style={styles.heading}>
            <ThemedText type="smallBold" numberOfLines={2}>
              {book.title}
            </ThemedText>
            {authors !== "" && (
              <ThemedText type="small" themeColor="textSecondary" numberOfLines={1}>
                {authors}
              </ThemedText>
            )}
          </View>
          {(caption || detail || isWanted) && (
            <View style={styles.facts}>
              {caption && (
                <ThemedText
                  type="small"
                  themeColor={book.status === "reading" ? "accent" : "textSecondary"}
                  numberOfLines={2}
                  style={styles.caption}
                >
                  {caption}
                </ThemedText>
              )}
              {detail && (
                <ThemedText type="small" themeColor="textSecondary">
                  {detail}
                </ThemedText>
              )}
              {isWanted && (
                <ThemedText type="small" themeColor="textSecondary">
                  {t("library.wantsToOwn")}
                </ThemedText>
              )}
            </View>
          )}
        </>
      )}
    </Pressable>
  );
});

function openBook({ workId }: LibraryBook) {
  openBookPage(workId);
}

function SelectMark({ isSelected }: { isSelected: boolean }) {
  const { accent, background, textSecondary } = useTheme();
  const colors = isSelected
    ? { backgroundColor: accent, borderColor: background }
    : { backgroundColor: background, borderColor: textSecondary };
  return (
    <View style={[styles.selectMark, colors]}>
      {isSelected && <Check size={18} strokeWidth={3} color={background} />}
    </View>
  );
}

interface MarksProps {
  isCompact: boolean;
  isWanted: boolean;
  isFavorite: boolean;
}

function Marks({ isCompact, isWanted, isFavorite }: MarksProps) {
  const { accent, background, border, text } = useTheme();
  const look = [
    isCompact ? styles.compactMark : styles.mark,
    { backgroundColor: background, borderColor: border },
  ];
  return (
    <View style={isCompact ? styles.compactMarks : styles.marks}>
      {isWanted && (
        <View style={look}>
          <Library size={isCompact ? 11 : 18} color={text} />
        </View>
      )}
      {isFavorite && (
        <View style={look}>
          <Heart size={isCompact ? 10 : 16} color={accent} fill={accent} />
        </View>
      )}
    </View>
  );
}

function ProgressStrip({ percent, label }: { percent: number; label?: string | null }) {
  const { accent, background, border } = useTheme();
  const share = Math.min(100, Math.max(0, percent));
  return (
    <View style={[styles.progress, { backgroundColor: background }]}>
      <View style={[styles.track, { backgroundColor: border }]}>
        <View style={[styles.reached, { width: `${share}%`, backgroundColor: accent }]} />
      </View>
      {label && (
        <ThemedText type="smallBold" themeColor="accent" style={styles.percent}>
          {label}
        </ThemedText>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  selectionFrame: {
    position: "absolute",
    inset: -6,
    borderWidth: 2,
    borderRadius: Spacing.two,
    pointerEvents: "none",
  },
  selectMark: {
    position: "absolute",
    top: Spacing.one,
    left: Spacing.one,
    width: 28,
    height: 28,
    borderRadius: 14,
    borderWidth: 2,
    justifyContent: "center",
    alignItems: "center",
  },
  marks: { position: "absolute", top: Spacing.one, right: Spacing.one, gap: Spacing.one },
  mark: {
    width: 28,
    height: 28,
    borderRadius: Spacing.one,
    borderWidth: 1,
    justifyContent: "center",
    alignItems: "center",
  },
  compactMarks: { position: "absolute", top: 3, right: 3, flexDirection: "row", gap: Spacing.half },
  compactMark: {
    width: 18,
    height: 18,
    borderRadius: 9,
    borderWidth: 1,
    justifyContent: "center",
    alignItems: "center",
  },
  progress: {
    position: "absolute",
    left: 0,
    right: 0,
    bottom: 0,
    flexDirection: "row",
    alignItems: "center",
    gap: Spacing.one,
    paddingHorizontal: Spacing.one,
    paddingVertical: Spacing.half,
    borderBottomLeftRadius: Spacing.one,
    borderBottomRightRadius: Spacing.one,
    opacity: 0.92,
  },
  track: { flex: 1, height: 4, borderRadius: 2, overflow: "hidden" },
  reached: { height: "100%" },
  percent: { fontSize: 11, lineHeight: 14 },
  heading: { marginTop: Spacing.two, minHeight: 60 },
  facts: {
    flexDirection: "row",
    flexWrap: "wrap",
    alignContent: "flex-start",
    gap: Spacing.one,
    marginTop: Spacing.one,
    minHeight: 40,
  },
  caption: { flexShrink: 1 },
});
