/*
 * Lets the reader switch between the views of the books with a row of icon buttons. To screen
 * readers it is a radio group with one option checked. The chosen view comes from the parent, so a
 * press changes nothing here until a new view is passed in.
 */
import LayoutGrid from "lucide-react-native/icons/layout-grid";
import Library from "lucide-react-native/icons/library";
import List from "lucide-react-native/icons/list";
import { Pressable, StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { Spacing } from "@/ui/theme";
import { useTheme } from "@/ui/useTheme";

import { BOOKS_VIEWS, type BooksView } from "../booksView";

/**
 * Looked up by each entry of BOOKS_VIEWS, so a new view needs an icon here too.
 */
const ICONS = { bookcase: Library, covers: LayoutGrid, list: List };

interface BooksViewSwitchProps {
  view: BooksView;
  /**
   * Also called when the view already shown is pressed.
   */
  onChange: (view: BooksView) => void;
}

export function BooksViewSwitch({ view, onChange }: BooksViewSwitchProps) {
  const { t } = useTranslation();
  const { accent, accentSurface, backgroundElement, textSecondary } = useTheme();

  return (
    <View
      role="radiogroup"
      aria-label={t("library.views.label")}
      style={[styles.group, { backgroundColor: backgroundElement }]}
    >
      {BOOKS_VIEWS.map((option) => {
        const Icon = ICONS[option];
        const isSelected = option === view;
        return (
          <Pressable
            key={option}
            role="radio"
            aria-label={t(`library.views.${option}`)}
            aria-checked={isSelected}
            onPress={() => onChange(option)}
            style={[styles.option, isSelected && { backgroundColor: accentSurface }]}
          >
            <Icon size={20} color={isSelected ? accent : textSecondary} />
          </Pressable>
        );
      })}
    </View>
  );
}

/**
 * The icons are only 20 in size, so the options are given 44 each way to be easy to hit.
 */
const styles = StyleSheet.create({
  group: { flexDirection: "row", borderRadius: Spacing.two },
  option: {
    width: 44,
    minHeight: 44,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: Spacing.two,
  },
});
