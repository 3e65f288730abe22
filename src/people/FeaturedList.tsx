import { StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { ScrollShelf } from "@/library/bookcase/ScrollShelf";
import { ShelfSpines } from "@/library/bookcase/ShelfSpines";
import { SHELF_COVER_WIDTH } from "@/library/bookcase/spineRules";
import { usePageCounts } from "@/library/bookcase/usePageCounts";
import { LibraryGridItem } from "@/library/LibraryGridItem";
import { openBookPage, openPage } from "@/navigation/navigation";
import { useFormatLocale } from "@/ui/formatLocale";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";

import type { FeaturedBookList } from "./profileContent";
import type { ShelfLook } from "./profileSections";

const NO_FAVORITES: ReadonlySet<string> = new Set();

interface FeaturedListProps {
  list: FeaturedBookList;
  look: ShelfLook;
  isMe: boolean;
}

/** The list that a reader chose for their profile, as a shelf. */
export function FeaturedList({ list, look, isMe }: FeaturedListProps) {
  const { t } = useTranslation();
  const locale = useFormatLocale();
  const { id: listId, books } = list;
  const pageCounts = usePageCounts(books, look === "spines");
  // Spines that grew later would push each other along the shelf.
  const areSpinesKnown = books.every((book) => pageCounts.has(book.workId));

  return (
    <View style={styles.section}>
      <ScrollShelf
        name={list.name}
        count={list.bookCount.toLocaleString(locale)}
        hasMore={list.bookCount > books.length}
        onOpen={() => openPage({ pathname: "/list/[listId]", params: { listId } })}
        isCovers={look === "covers"}
      >
        {look === "covers"
          ? books.map((book) => (
              <LibraryGridItem key={book.workId} book={book} width={SHELF_COVER_WIDTH} isCompact />
            ))
          : areSpinesKnown && (
              <ShelfSpines
                books={books}
                pageCounts={pageCounts}
                favoriteIds={NO_FAVORITES}
                labelOf={(book) => book.title}
                onOpenBook={({ workId }) => openBookPage(workId)}
              />
            )}
      </ScrollShelf>
      {isMe && (list.audience === "only_me" || list.isTakenDown) && (
        <ThemedText type="small" themeColor="textSecondary">
          {t("editProfile.sections.listPrivate")}
        </ThemedText>
      )}
    </View>
  );
}

const styles = StyleSheet.create({ section: { gap: Spacing.two } });
