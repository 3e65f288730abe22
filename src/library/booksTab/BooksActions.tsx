/*
 * Renders the line above the books: a button that names the sort order and opens the filters, a
 * menu for a shown list, and the switch into and out of selecting. Below it stands a chip for the
 * filter in force, if there is one, and pressing it clears that filter. It holds no state: what is
 * shown follows from the place, the filters and the flags passed in, and each press goes back
 * through a callback.
 */
import ArrowUpDown from "lucide-react-native/icons/arrow-up-down";
import Ellipsis from "lucide-react-native/icons/ellipsis";
import X from "lucide-react-native/icons/x";
import { Pressable, StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { Button } from "@/ui/Button";
import { IconButton } from "@/ui/IconButton";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { useTheme } from "@/ui/useTheme";

import {
  getActiveFilter,
  getRecentSortName,
  isCustomized,
  type LibraryFilters,
  type LibraryPlace,
} from "../places";

interface BooksActionsProps {
  place: LibraryPlace;
  filters: LibraryFilters;
  onClearFilter: () => void;
  onOpenFilters: () => void;
  /** The shown list, with its menu. */
  listName?: string;
  /**
   * Only reachable while listName is defined, since the menu button is left out otherwise.
   */
  onOpenListOptions: () => void;
  isSelecting: boolean;
  /**
   * Only matters while not selecting. Once selecting, the button stays enabled even if this turns
   * false, so that the reader can still cancel.
   */
  canSelect: boolean;
  onToggleSelecting: () => void;
}

/** The order of the books, the filter in force, and what can be done with them. */
export function BooksActions({
  place,
  filters,
  onClearFilter,
  onOpenFilters,
  listName,
  onOpenListOptions,
  isSelecting,
  canSelect,
  onToggleSelecting,
}: BooksActionsProps) {
  const { t } = useTranslation();
  const palette = useTheme();
  // The "recent" order goes by a different name depending on the place, so its label is looked up
  // by place; other orders are their own label key.
  const sortName = filters.sort === "recent" ? getRecentSortName(place) : filters.sort;
  const sort = t(`library.filterSheet.sort.${sortName}`);
  // The accent colour tells that the place's filters are customized, even when no filter chip is
  // shown below.
  const color = isCustomized(place, filters) ? "accent" : "textSecondary";
  const activeFilter = getActiveFilter(place, filters);
  // Stays empty without an active filter, and then the chip isn't rendered.
  const filterName = activeFilter && t(`book.status.${activeFilter.status}`);

  return (
    <>
      <View style={styles.line}>
        <Pressable
          role="button"
          aria-label={t("library.filterSheet.openWithSort", { sort })}
          onPress={onOpenFilters}
          style={({ pressed }) => [styles.sort, pressed && styles.pressed]}
        >
          <ArrowUpDown size={16} color={palette[color]} />
          <ThemedText type="smallBold" themeColor={color} style={styles.sortName}>
            {sort}
          </ThemedText>
        </Pressable>
        {listName !== undefined && (
          <IconButton
            icon={Ellipsis}
            label={t("library.lists.options", { name: listName })}
            onPress={onOpenListOptions}
            isPlain
          />
        )}
        <Button
          label={t(isSelecting ? "library.select.cancel" : "library.select.action")}
          variant="ghost"
          size="small"
          disabled={!isSelecting && !canSelect}
          onPress={onToggleSelecting}
        />
      </View>
      {filterName && (
        <Pressable
          role="button"
          aria-label={t("library.filterSheet.remove", { name: filterName })}
          hitSlop={Spacing.one}
          onPress={onClearFilter}
          style={({ pressed }) => [
            styles.filter,
            { backgroundColor: palette.accentSurface, borderColor: palette.accent },
            pressed && styles.pressed,
          ]}
        >
          <ThemedText type="smallBold" themeColor="accent">
            {filterName}
          </ThemedText>
          <X size={16} color={palette.accent} />
        </Pressable>
      )}
    </>
  );
}

/**
 * The automatic margin after the sort button pushes the other buttons to the far end. Both the
 * button and its text may shrink, so a long sort name gives way before it pushes them off the
 * line.
 */
const styles = StyleSheet.create({
  // The last button has no edge of its own to show: its text ends where the page does.
  line: { flexDirection: "row", alignItems: "center", marginRight: -Spacing.three },
  sort: {
    minHeight: 44,
    flexShrink: 1,
    marginRight: "auto",
    flexDirection: "row",
    alignItems: "center",
    gap: Spacing.two,
  },
  sortName: { flexShrink: 1 },
  filter: {
    alignSelf: "flex-start",
    flexDirection: "row",
    alignItems: "center",
    gap: Spacing.one,
    paddingVertical: Spacing.two,
    paddingHorizontal: Spacing.three,
    borderWidth: 1,
    borderRadius: Spacing.five,
  },
  pressed: { opacity: 0.7 },
});
