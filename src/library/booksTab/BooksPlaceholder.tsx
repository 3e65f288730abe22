import { StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { LoadingIndicator } from "@/ui/LoadingIndicator";
import { PlaceholderBlock } from "@/ui/PlaceholderBlock";

import { Shelf } from "../bookcase/Shelf";
import { SPINE_MAX_HEIGHT } from "../bookcase/spineRules";
import type { BooksView } from "../booksView";
import type { LibraryGridLayout } from "../useLibraryGridLayout";

interface BooksPlaceholderProps {
  view: BooksView;
  /**
   * The grid's own measures, so that the covers here line up with that layout.
   */
  covers: LibraryGridLayout;
}

/** The room that the books will take, while they are awaited. */
export function BooksPlaceholder({ view, covers }: BooksPlaceholderProps) {
  const { t } = useTranslation();
  const { columns, gap, coverWidth } = covers;
  // Covers are half as high again as they are wide: 40 wide in the list gives 60 high, centred in
  // a line of 77.
  const cover = (width: number) => <PlaceholderBlock width={width} height={width * 1.5} />;

  const rows = {
    covers: (
      <View style={[styles.row, { gap }]}>
        {numbers(columns).map((column) => (
          <View key={column}>{cover(coverWidth)}</View>
        ))}
      </View>
    ),
    list: <View style={styles.line}>{cover(40)}</View>,
    bookcase: (
      <Shelf>
        <View style={styles.shelf} />
      </Shelf>
    ),
  };
  return (
    <View>
      <View aria-hidden style={{ gap: view === "list" ? 0 : gap }}>
        {numbers({ covers: 5, list: 8, bookcase: 3 }[view]).map((row) => (
          <View key={row}>{rows[view]}</View>
        ))}
      </View>
      <View style={styles.spinner}>
        <LoadingIndicator aria-label={t("library.loading")} />
      </View>
    </View>
  );
}

/**
 * Counts from 0, so 3 gives [0, 1, 2]; the numbers serve as keys.
 */
function numbers(count: number): number[] {
  return Array.from({ length: count }, (_, number) => number);
}

/**
 * The spinner is positioned absolutely, so it lies over the rows and adds no height.
 */
const styles = StyleSheet.create({
  row: { flexDirection: "row" },
  line: { height: 77, justifyContent: "center" },
  shelf: { height: SPINE_MAX_HEIGHT },
  spinner: { position: "absolute", top: 120, left: 0, right: 0, alignItems: "center" },
});
