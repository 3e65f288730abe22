import { useLocalSearchParams } from "expo-router";
import ArrowDownUp from "lucide-react-native/icons/arrow-down-up";
import { useState } from "react";
import { ScrollView, StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { ActionMenu } from "@/ui/ActionMenu";
import { Button } from "@/ui/Button";
import { EmptyNote } from "@/ui/EmptyNote";
import { ErrorText } from "@/ui/ErrorText";
import { useFormatLocale } from "@/ui/formatLocale";
import { LoadingIndicator } from "@/ui/LoadingIndicator";
import { LoadingOrError } from "@/ui/LoadingOrError";
import { moveItem } from "@/ui/reorder";
import { ReorderList } from "@/ui/ReorderList";
import { Screen } from "@/ui/Screen";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";

import { LIST_SORTS, type ListSort, sortListOnce } from "../bookListRules";
import type { ListBook } from "../bookLists";
import { MoveToPlaceSheet } from "./MoveToPlaceSheet";
import { OrderMenu } from "./OrderMenu";
import { OrderRow } from "./OrderRow";
import { useListOrder } from "./useListOrder";
import { useReorderScroll } from "./useReorderScroll";

interface Moved {
  workId: string;
  notice: string;
}

/** Puts a list in order. */
export function ListOrderScreen() {
  const { listId } = useLocalSearchParams<{ listId: string }>();
  const { t } = useTranslation();
  const locale = useFormatLocale();
  const scroll = useReorderScroll();
  const { list, books, ...order } = useListOrder(listId);
  const [moved, setMoved] = useState<Moved | null>(null);
  const [openMenu, setOpenMenu] = useState<
    { kind: "sort" } | { kind: "options" | "move"; book: ListBook } | null
  >(null);
  const closeMenu = () => setOpenMenu(null);
  const placeOf = (workId: string) => books?.findIndex((book) => book.workId === workId) ?? -1;

  function arrange(ordered: ListBook[], announcement: Moved | null = null) {
    order.arrange(ordered);
    setMoved(announcement);
  }

  function move(from: number, to: number) {
    if (books && from !== to) arrange(moveItem(books, from, to));
  }

  function moveToPlace({ workId, title }: ListBook, place: number) {
    closeMenu();
    const from = placeOf(workId);
    if (!books || from < 0) return;
    const notice = t("library.lists.order.moved", { title, from: from + 1, to: place + 1 });
    arrange(moveItem(books, from, place), { workId, notice });
    scroll.showRow(place / books.length);
  }

  return (
    <Screen
      scroll={false}
      // In sight wherever in the list something was moved.
      footer={order.saveError && <ErrorText message={order.saveError} />}
    >
      <View {...scroll.frameProps} style={styles.frame}>
        <ScrollView {...scroll.viewProps} contentContainerStyle={styles.content}>
          {list && (
            <ThemedText type="smallBold" numberOfLines={2}>
              {list.name}
            </ThemedText>
          )}
          <ThemedText type="small" themeColor="textSecondary">
            {t("library.lists.order.hint")}
          </ThemedText>
          <View style={styles.tools}>
            <Button
              label={t("library.lists.order.sortOnce")}
              icon={ArrowDownUp}
              variant="secondary"
              size="small"
              onPress={() => setOpenMenu({ kind: "sort" })}
              disabled={!books || books.length < 2 || order.isSaving}
            />
            {order.isSaving && <LoadingIndicator aria-label={t("common.saving")} />}
          </View>
          <ThemedText type="small" aria-live="polite">
            {moved?.notice}
          </ThemedText>
          {(!books || order.loadError) && (
            <LoadingOrError error={order.loadError} onRetry={() => void order.reload()} />
          )}
          {books?.length === 0 && <EmptyNote>{t("library.lists.empty")}</EmptyNote>}
          {books && books.length > 0 && (
            <View {...scroll.listProps}>
              <ReorderList
                items={books}
                keyOf={(book) => book.workId}
                rowHeight={64}
                isBusy={false}
                handleLabel={(book) => t("library.lists.order.dragHandle", { title: book.title })}
                handleHint={t("library.lists.order.dragHint")}
                moveLabels={{
                  up: t("library.lists.order.moveUp"),
                  down: t("library.lists.order.moveDown"),
                  top: t("library.lists.order.moveToTop"),
                  bottom: t("library.lists.order.moveToBottom"),
                }}
                renderRow={(book, place) => (
                  <OrderRow
                    book={book}
                    place={place}
                    onPlacePress={() => setOpenMenu({ kind: "move", book })}
                    onOptionsPress={() => setOpenMenu({ kind: "options", book })}
                  />
                )}
                onMove={move}
                scroll={scroll.host}
                highlightedKey={moved?.workId}
                testIDPrefix="list-order"
              />
            </View>
          )}
        </ScrollView>
      </View>

      {openMenu?.kind === "sort" && (
        <SortMenu
          onSort={(sort) => {
            closeMenu();
            if (books) arrange(sortListOnce(books, sort, locale));
          }}
          onClose={closeMenu}
        />
      )}
      {openMenu?.kind === "options" && books && (
        <OrderMenu
          title={openMenu.book.title}
          place={placeOf(openMenu.book.workId)}
          count={books.length}
          onMove={move}
          onRemove={() => {
            setMoved(null);
            order.remove(openMenu.book.workId);
          }}
          onClose={closeMenu}
        />
      )}
      {openMenu?.kind === "move" && books && (
        <MoveToPlaceSheet
          title={openMenu.book.title}
          count={books.length}
          onMove={(place) => moveToPlace(openMenu.book, place)}
          onClose={closeMenu}
        />
      )}
    </Screen>
  );
}

interface SortMenuProps {
  onSort: (sort: ListSort) => void;
  onClose: () => void;
}

function SortMenu({ onSort, onClose }: SortMenuProps) {
  const { t } = useTranslation();
  return (
    <ActionMenu
      visible
      title={t("library.lists.order.sortOnceTitle")}
      header={
        <ThemedText type="small" themeColor="textSecondary">
          {t("library.lists.order.sortOnceNote")}
        </ThemedText>
      }
      actions={LIST_SORTS.map((sort) => ({
        label: t(`library.lists.order.sorts.${sort}`),
        onPress: () => onSort(sort),
      }))}
      onClose={onClose}
    />
  );
}

const styles = StyleSheet.create({
  // To the page's edges, so that nothing is cut off before them.
  frame: { flex: 1, margin: -Spacing.three },
  content: { gap: Spacing.two, padding: Spacing.three },
  tools: { flexDirection: "row", alignItems: "center", gap: Spacing.two },
});
