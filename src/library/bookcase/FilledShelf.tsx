import { StyleSheet, View } from "react-native";

import { Spacing } from "@/ui/theme";

import type { LibraryBook } from "../books";
import { Shelf } from "./Shelf";
import { ShelfSpines, type SpineProps } from "./ShelfSpines";
import { SPINE_MAX_HEIGHT } from "./spineRules";

export const SPINE_GAP = 3;
/** The room at both ends of a shelf. */
export const SHELF_PADDING = Spacing.two;

/** A shelf with just the books that fit on it. */
export function FilledShelf({ books, ...spines }: SpineProps & { books: readonly LibraryBook[] }) {
  return (
    <Shelf>
      <View style={styles.row}>
        <ShelfSpines books={books} limit={books.length} {...spines} />
      </View>
    </Shelf>
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: "row",
    alignItems: "flex-end",
    gap: SPINE_GAP,
    minHeight: SPINE_MAX_HEIGHT,
    paddingHorizontal: SHELF_PADDING,
  },
});
