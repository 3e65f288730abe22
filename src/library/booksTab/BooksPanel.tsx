/*
 * Shows a bottom sheet with three sections: the places of the library, the favorites with the
 * reader's own lists, and the notes. The sheet only reports what was pressed; the current choice
 * comes in as place and listId, and the matching row is marked from them. Places and favorites
 * take their numbers from counts, while each list brings its own. The sections share one row
 * component, whose flags decide between a plain, a chosen, an accented and a filled look.
 */
import BookOpen from "lucide-react-native/icons/book-open";
import Bookmark from "lucide-react-native/icons/bookmark";
import CaseSensitive from "lucide-react-native/icons/case-sensitive";
import CircleCheck from "lucide-react-native/icons/circle-check";
import CircleSlash from "lucide-react-native/icons/circle-slash";
import Heart from "lucide-react-native/icons/heart";
import Layers from "lucide-react-native/icons/layers";
import Library from "lucide-react-native/icons/library";
import ListOrdered from "lucide-react-native/icons/list-ordered";
import NotebookPen from "lucide-react-native/icons/notebook-pen";
import Plus from "lucide-react-native/icons/plus";
import type { ComponentType, ReactNode } from "react";
import { type ColorValue, Pressable, StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { BottomSheet } from "@/ui/BottomSheet";
import { useFormatLocale } from "@/ui/formatLocale";
import { LoadingOrError } from "@/ui/LoadingOrError";
import { currentState } from "@/ui/pressedState";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { useTheme } from "@/ui/useTheme";

import { BOOK_LIST_LIMIT } from "../bookListRules";
import { LIBRARY_PLACES, type LibraryPlace } from "../places";
import type { LibraryCounts } from "../shelves";
import type { LibraryBooks } from "./useLibraryBooks";

/**
 * The fill is part of the type because a row can ask for a solid icon, as the favorites do with
 * their heart.
 */
type PanelIcon = ComponentType<{ size?: number; color?: ColorValue; fill?: string }>;

/**
 * Keyed by the entries of LIBRARY_PLACES, so a place added there needs an icon here before the
 * code compiles. Favorites and lists aren't among them and get their icons where their rows are
 * rendered.
 */
const PLACE_ICONS: Record<(typeof LIBRARY_PLACES)[number], PanelIcon> = {
  all: Layers,
  reading: BookOpen,
  collection: Library,
  wishlist: Bookmark,
  finished: CircleCheck,
  stopped: CircleSlash,
};

interface BooksPanelProps {
  visible: boolean;
  onClose: () => void;
  place: LibraryPlace;
  /**
   * While undefined, the rows of places and favorites show no number at all, rather than a 0 that
   * could be taken for an answer.
   */
  counts: LibraryCounts | undefined;
  lists: LibraryBooks["lists"];
  /**
   * Counts only while place is "list"; an id that is still set under another place marks no row.
   */
  listId: string | null;
  /**
   * The list id comes only with the place "list". Picking doesn't call onClose here, so whoever
   * handles it also decides whether the sheet closes; the same goes for onNewList and onOpenNotes.
   */
  onPick: (place: LibraryPlace, listId?: string) => void;
  onNewList: () => void;
  onOpenNotes: (kind: "all" | "word") => void;
}

/** Where the reader chooses what the Books tab shows. */
export function BooksPanel({
  visible,
  onClose,
  place,
  counts,
  lists,
  listId,
  onPick,
  onNewList,
  onOpenNotes,
}: BooksPanelProps) {
  const { t } = useTranslation();
  // Whether lists are known decides what the section shows. Known lists stay visible even if there
  // is an error, and an empty array counts as known, so a reader without lists gets the row for a
  // new one. Loading or an error with a retry shows only while there is no data. At
  // BOOK_LIST_LIMIT lists a note replaces the row for a new one.
  const { data: known } = lists;

  return (
    <BottomSheet visible={visible} title={t("library.panel.title")} onClose={onClose}>
      <PanelSection title={t("library.panel.library")}>
        {LIBRARY_PLACES.map((option) => (
          <PanelRow
            key={option}
            icon={PLACE_ICONS[option]}
            label={t(`library.places.${option}`)}
            count={counts?.[option]}
            isSelected={option === place}
            onPress={() => onPick(option)}
          />
        ))}
      </PanelSection>

      <PanelSection title={t("library.panel.lists")}>
        <PanelRow
          icon={Heart}
          isFilled
          label={t("library.places.favorites")}
          count={counts?.favorites}
          isSelected={place === "favorites"}
          onPress={() => onPick("favorites")}
        />
        {known?.map((list) => (
          <PanelRow
            key={list.id}
            icon={ListOrdered}
            label={list.name}
            count={list.bookCount}
            isSelected={place === "list" && listId === list.id}
            onPress={() => onPick("list", list.id)}
          />
        ))}
        {!known && (
          <LoadingOrError
            error={lists.isLoading ? null : lists.error}
            onRetry={() => void lists.reload()}
          />
        )}
        {known && known.length < BOOK_LIST_LIMIT && (
          <PanelRow icon={Plus} isAccented label={t("library.lists.newList")} onPress={onNewList} />
        )}
        {known && known.length >= BOOK_LIST_LIMIT && (
          <ThemedText type="small" themeColor="textSecondary" style={styles.note}>
            {t("library.lists.limitReached", { count: BOOK_LIST_LIMIT })}
          </ThemedText>
        )}
      </PanelSection>

      <PanelSection title={t("library.panel.notes")}>
        <PanelRow
          icon={NotebookPen}
          label={t("library.panel.notesAndQuotes")}
          onPress={() => onOpenNotes("all")}
        />
        <PanelRow
          icon={CaseSensitive}
          label={t("library.panel.wordList")}
          onPress={() => onOpenNotes("word")}
        />
      </PanelSection>
    </BottomSheet>
  );
}

/**
 * The title has the role of a heading, so that screen readers can move from section to section.
 */
function PanelSection({ title, children }: { title: string; children: ReactNode }) {
  return (
    <View>
      <ThemedText
        type="smallBold"
        themeColor="textSecondary"
        role="heading"
        aria-level={3}
        style={styles.sectionTitle}
      >
        {title}
      </ThemedText>
      {children}
    </View>
  );
}

interface PanelRowProps {
  icon: PanelIcon;
  /**
   * Makes the icon solid and accented whether or not the row is chosen; the label keeps its normal
   * colour.
   */
  isFilled?: boolean;
  /**
   * Colours icon and label as in a chosen row, but without the background and without marking the
   * row as current for screen readers.
   */
  isAccented?: boolean;
  label: string;
  /**
   * A 0 is shown; only undefined leaves the number out.
   */
  count?: number;
  isSelected?: boolean;
  onPress: () => void;
}

function PanelRow({
  icon: Icon,
  isFilled = false,
  isAccented = false,
  label,
  count,
  isSelected = false,
  onPress,
}: PanelRowProps) {
  // Groups the digits as the reader's locale does, so 1234 reads 1,234 in American English.
  const locale = useFormatLocale();
  const { accent, accentSurface, textSecondary } = useTheme();
  const isHighlighted = isSelected || isAccented;

  return (
    <Pressable
      role="button"
      {...currentState(isSelected)}
      onPress={onPress}
      style={({ pressed }) => [
        styles.row,
        isSelected && { backgroundColor: accentSurface },
        pressed && styles.pressed,
      ]}
    >
      <View aria-hidden>
        <Icon
          size={20}
          color={isHighlighted || isFilled ? accent : textSecondary}
          fill={isFilled ? accent : "none"}
        />
      </View>
      <ThemedText
        type="smallBold"
        themeColor={isHighlighted ? "accent" : "text"}
        numberOfLines={2}
        style={styles.label}
      >
        {label}
      </ThemedText>
      {count !== undefined && (
        <ThemedText type="small" themeColor="textSecondary">
          {count.toLocaleString(locale)}
        </ThemedText>
      )}
    </Pressable>
  );
}

/**
 * The label takes the room that icon and count leave, which keeps the counts at the far edge, and
 * a long list name wraps within it.
 */
const styles = StyleSheet.create({
  sectionTitle: { marginBottom: Spacing.one },
  row: {
    minHeight: 48,
    flexDirection: "row",
    alignItems: "center",
    gap: Spacing.three,
    // The icons stand under the section's title, the fill of a chosen row reaches beyond it.
    marginHorizontal: -Spacing.two,
    paddingHorizontal: Spacing.two,
    paddingVertical: Spacing.one,
    borderRadius: Spacing.two,
  },
  label: { flex: 1, minWidth: 0 },
  note: { paddingVertical: Spacing.two },
  pressed: { opacity: 0.7 },
});
