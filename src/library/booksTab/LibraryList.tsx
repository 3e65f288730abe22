import { type ReactNode, type Ref, useState } from "react";
import { FlatList, RefreshControl, StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { openPage } from "@/navigation/navigation";
import { useStable, useWidth } from "@/ui/hooks";
import { useColumnWidth } from "@/ui/layout";
import { LoadingIndicator } from "@/ui/LoadingIndicator";
import { LoadingOrError } from "@/ui/LoadingOrError";
import { DISMISS_BY_DRAG } from "@/ui/showKeyboard";
import { MaxContentWidth, Spacing } from "@/ui/theme";
import { useTheme } from "@/ui/useTheme";

import type { ShelfOffsets } from "../bookcase/ScrollShelf";
import type { LibraryBook } from "../books";
import type { BooksView } from "../booksView";
import { createPageReader } from "../placeBooks";
import { isNumbered, type LibraryPlace } from "../places";
import { startShelfBrowsing } from "../shelfOrder";
import { useLibraryGridLayout } from "../useLibraryGridLayout";
import { BooksPlaceholder } from "./BooksPlaceholder";
import { TabRowView } from "./TabRowView";
import type { BookSelecting } from "./useBookSelection";
import { useBookTexts } from "./useBookTexts";
import type { LibraryBooks } from "./useLibraryBooks";
import type { ShownPlace } from "./useShownPlace";
import { type TabRow, useTabRows } from "./useTabRows";

interface LibraryListProps {
  ref: Ref<FlatList<TabRow>>;
  place: ShownPlace;
  library: LibraryBooks;
  selecting: BookSelecting;
  header: ReactNode;
  onStartSelecting: (book: LibraryBook) => void;
  onShowPlace: (place: LibraryPlace, listId?: string) => void;
}

/** The books of the shown place as a list, as covers or in a bookcase. */
export function LibraryList({
  ref,
  place,
  library,
  selecting,
  header,
  onStartSelecting,
  onShowPlace,
}: LibraryListProps) {
  const { t } = useTranslation();
  const { accent } = useTheme();
  const { shown, favoriteIds } = library;
  const lists = library.lists.data;
  const otherLists = lists?.filter(({ id }) => id !== place.listId) ?? [];
  const { isSelecting, selection } = selecting;

  const [width, measureWidth] = useWidth(useColumnWidth());
  const coverLayout = useLibraryGridLayout(width, true);
  const shownView: BooksView = isSelecting && place.view === "bookcase" ? "list" : place.view;
  const filters = shown?.filters ?? place.filters;
  const texts = useBookTexts(place.place, filters, library.progress, library.sharedReads);
  const tab = useTabRows({
    shown,
    isFresh: library.isFresh,
    lists,
    view: place.view,
    isSelecting,
    width,
    columns: coverLayout.columns,
  });

  // The rows keep these for good: else every book would be drawn again after each change.
  const openBook = useStable((book: LibraryBook) => {
    if (shown) startShelfBrowsing(shown, createPageReader(shown, shown.books.length));
    openPage({ pathname: "/book/[workId]", params: { workId: book.workId, shelf: "1" } });
  });
  const pressLong = useStable((book: LibraryBook) => {
    if (isSelecting) selecting.toggle(book);
    else onStartSelecting(book);
  });
  const showPlace = useStable(onShowPlace);
  const [shelfOffsets] = useState<ShelfOffsets>(() => new Map());

  // A list asks for more only once at each of its lengths. So whoever gets to the end while the books are
  // read again sees that they wait, and as that line goes, the list asks anew.
  const isReadingAgain = library.isLoading && !library.hasFailed && shown?.hasMore === true;
  const isReadingOn = tab.isWaiting || library.isLoadingMore || isReadingAgain;
  const hasStopped = tab.hasFailed || library.moreError !== null;
  return (
    <FlatList
      ref={ref}
      data={tab.rows}
      keyExtractor={(row) => row.key}
      renderItem={({ item }) => (
        <TabRowView
          row={item}
          covers={shownView === "covers" ? coverLayout : null}
          texts={texts}
          counts={library.counts}
          favoriteIds={favoriteIds}
          pageCounts={tab.pageCounts}
          shelfOffsets={shelfOffsets}
          otherLists={otherLists}
          hasNumbers={isNumbered(place.place, shownView, filters)}
          selection={selection}
          onOpen={openBook}
          onLongPress={pressLong}
          onToggle={selecting.toggle}
          onShowPlace={showPlace}
        />
      )}
      ListHeaderComponent={<View onLayout={measureWidth}>{header}</View>}
      ListEmptyComponent={
        !shown && !library.hasFailed ? (
          <BooksPlaceholder view={shownView} covers={coverLayout} />
        ) : null
      }
      ListFooterComponent={
        isReadingOn ? (
          <LoadingIndicator aria-label={t("library.loadMore")} />
        ) : hasStopped ? (
          <LoadingOrError
            error={t("library.loadFailed")}
            onRetry={() => void (tab.hasFailed ? library.reload("change") : library.loadMore())}
          />
        ) : null
      }
      onEndReached={tab.showsShelves ? undefined : () => void library.loadMore()}
      onEndReachedThreshold={0.5}
      refreshControl={
        <RefreshControl
          refreshing={library.isRefreshing}
          onRefresh={() => void library.reload("pull")}
          colors={[accent]}
          tintColor={accent}
        />
      }
      initialNumToRender={{ list: 12, covers: 6, bookcase: 4 }[shownView]}
      maxToRenderPerBatch={shownView === "list" ? 8 : 4}
      windowSize={7}
      keyboardShouldPersistTaps="handled"
      keyboardDismissMode={DISMISS_BY_DRAG}
      contentContainerStyle={styles.content}
    />
  );
}

const styles = StyleSheet.create({
  content: {
    width: "100%",
    maxWidth: MaxContentWidth,
    alignSelf: "center",
    padding: Spacing.three,
  },
});
