import { useTranslation } from "react-i18next";
import { StyleSheet, View } from "react-native";

import { ScrollShelf } from "@/library/bookcase/ScrollShelf";
import { ShelfSpines } from "@/library/bookcase/ShelfSpines";
import { SHELF_BOOK_LIMIT, SHELF_COVER_WIDTH } from "@/library/bookcase/spineRules";
import { usePageCounts } from "@/library/bookcase/usePageCounts";
import { getBookList, getBookListBooks, type ListBook } from "@/library/bookLists";
import { LibraryGridItem } from "@/library/LibraryGridItem";
import { openPage } from "@/shell/navigation";
import { useFormatLocale } from "@/ui/formatLocale";
import { useLoad } from "@/ui/hooks";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";

import type { ShelfLook } from "./profileSections";

const NO_BOOKS: ListBook[] = [];
const NO_FAVORITES: ReadonlySet<string> = new Set();

interface FeaturedListProps {
  listId: string;
  look: ShelfLook;
  isMe: boolean;
}

/** The list that a reader chose for their profile. Nothing when it is empty or not shared. */
export function FeaturedList({ listId, look, isMe }: FeaturedListProps) {
  const { t } = useTranslation();
  const locale = useFormatLocale();
  const { data } = useLoad(
    () => Promise.all([getBookList(listId), getBookListBooks(listId, 0, SHELF_BOOK_LIMIT)]),
    [listId],
    { on: "focus" },
  );
  const [list, books = NO_BOOKS] = data ?? [];
  const pageCounts = usePageCounts(books, look === "spines");
  if (!list || books.length === 0) return null;

  return (
    <View style={styles.section}>
      <ScrollShelf
        name={list.name}
        count={list.bookCount.toLocaleString(locale)}
        hasMore={list.bookCount > books.length}
        onOpen={() => openPage({ pathname: "/list/[listId]", params: { listId } })}
        isCovers={look === "covers"}
      >
        {look === "covers" ? (
          books.map((book) => (
            <LibraryGridItem key={book.workId} book={book} width={SHELF_COVER_WIDTH} isCompact />
          ))
        ) : (
          <ShelfSpines
            books={books}
            pageCounts={pageCounts}
            favoriteIds={NO_FAVORITES}
            labelOf={(book) => book.title}
            onOpenBook={({ workId }) =>
              openPage({ pathname: "/book/[workId]", params: { workId } })
            }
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
