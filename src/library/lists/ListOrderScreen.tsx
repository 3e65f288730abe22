import { useLocalSearchParams } from "expo-router";
import ArrowDownUp from "lucide-react-native/icons/arrow-down-up";
import Ellipsis from "lucide-react-native/icons/ellipsis";
import { useRef, useState } from "react";
import { useTranslation } from "react-i18next";
import { Pressable, ScrollView, StyleSheet, View } from "react-native";

import { ActionMenu } from "@/ui/ActionMenu";
import { BookLine } from "@/ui/BookLine";
import { Button } from "@/ui/Button";
import type { ScrollHost } from "@/ui/EdgeScroller";
import { EmptyNote } from "@/ui/EmptyNote";
import { ErrorText } from "@/ui/ErrorText";
import { useFormatLocale } from "@/ui/formatLocale";
import { useAction, useLoad } from "@/ui/hooks";
import { IconButton } from "@/ui/IconButton";
import { LoadingIndicator } from "@/ui/LoadingIndicator";
import { moveItem } from "@/ui/reorder";
import { ReorderList } from "@/ui/ReorderList";
import { Screen } from "@/ui/Screen";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { useTheme } from "@/ui/useTheme";

import { BOOK_LIST_BOOK_LIMIT, LIST_SORTS, sortListOnce } from "../bookListRules";
import {
  createListOrderSaver,
  getBookListBooks,
  getMyBookLists,
  type ListBook,
  removeBooksFromList,
} from "../bookLists";
import { MoveToPlaceSheet } from "./MoveToPlaceSheet";

const ROW_HEIGHT = 64;

interface Moved {
  workId: string;
  notice: string;
}

/** Puts a list in order. Every change is saved as it is made. */
export function ListOrderScreen() {
  const { listId } = useLocalSearchParams<{ listId: string }>();
  const { t } = useTranslation();
  const locale = useFormatLocale();
  const scroll = useScrollHost();
  const [saveOrder] = useState(() => createListOrderSaver(listId));
  const [savingCount, setSavingCount] = useState(0);
  const [saveError, setSaveError] = useState<string | null>(null);
  const [moved, setMoved] = useState<Moved | null>(null);
  const [openMenu, setOpenMenu] = useState<
    { kind: "sort" } | { kind: "options" | "move"; book: ListBook } | null
  >(null);

  const page = useLoad(
    () => Promise.all([getMyBookLists(), getBookListBooks(listId, 0, BOOK_LIST_BOOK_LIMIT)]),
    [listId],
    { on: "focus", fallback: t("library.lists.loadFailed") },
  );
  const [lists, books] = page.data ?? [];
  const list = lists?.find(({ id }) => id === listId);

  const remove = useAction(async (workId: string) => {
    await removeBooksFromList(listId, [workId]);
    await page.reload();
  });

  async function save(ordered: ListBook[], announcement: Moved | null = null) {
    page.update(([lastLists]) => [lastLists, ordered]);
    setMoved(announcement);
    setSaveError(null);
    remove.clearError();
    setSavingCount((count) => count + 1);
    try {
      await saveOrder(ordered.map((book) => book.workId));
    } catch (error) {
      setSaveError((error as Error).message || t("library.lists.order.saveFailed"));
      // Shows the order that the backend holds.
      await page.reload();
    }
    setSavingCount((count) => count - 1);
  }

  function move(from: number, to: number) {
    if (books && from !== to) void save(moveItem(books, from, to));
  }

  function moveToPlace(book: ListBook, place: number) {
    setOpenMenu(null);
    const from = books?.findIndex(({ workId }) => workId === book.workId) ?? -1;
    if (!books || from < 0) return;
    const notice = t("library.lists.order.moved", {
      title: book.title,
      from: from + 1,
      to: place + 1,
    });
    void save(moveItem(books, from, place), { workId: book.workId, notice });
    scroll.showRow(place * ROW_HEIGHT);
  }

  return (
    <Screen scroll={false}>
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
              disabled={!books || books.length < 2 || savingCount > 0}
            />
            {savingCount > 0 && <LoadingIndicator aria-label={t("common.saving")} />}
          </View>
          <ErrorText message={page.error ?? saveError ?? remove.error} />
          <ThemedText type="small" aria-live="polite">
            {moved?.notice}
          </ThemedText>
          {!books && !page.error && <LoadingIndicator />}
          {books?.length === 0 && <EmptyNote>{t("library.lists.empty")}</EmptyNote>}
          {books && books.length > 0 && (
            <View {...scroll.listProps}>
              <ReorderList
                items={books}
                keyOf={(book) => book.workId}
                rowHeight={ROW_HEIGHT}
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
            onPress: () => {
              setOpenMenu(null);
              if (books) void save(sortListOnce(books, sort, locale));
            },
          }))}
          onClose={() => setOpenMenu(null)}
        />
      )}
      {openMenu?.kind === "options" && books && (
        <BookOptionsMenu
          title={openMenu.book.title}
          place={books.findIndex(({ workId }) => workId === openMenu.book.workId)}
          count={books.length}
          onMove={move}
          onRemove={() => void remove.run(openMenu.book.workId)}
          onClose={() => setOpenMenu(null)}
        />
      )}
      {openMenu?.kind === "move" && books && (
        <MoveToPlaceSheet
          title={openMenu.book.title}
          count={books.length}
          onMove={(place) => moveToPlace(openMenu.book, place)}
          onClose={() => setOpenMenu(null)}
        />
      )}
    </Screen>
  );
}

interface OrderRowProps {
  book: ListBook;
  place: number;
  onPlacePress: () => void;
  onOptionsPress: () => void;
}

function OrderRow({ book, place, onPlacePress, onOptionsPress }: OrderRowProps) {
  const { t } = useTranslation();
  const locale = useFormatLocale();
  const { border } = useTheme();
  const number = (place + 1).toLocaleString(locale);

  return (
    <View style={styles.row}>
      <Pressable
        role="button"
        aria-label={t("library.lists.order.position", { number, title: book.title })}
        onPress={onPlacePress}
        hitSlop={Spacing.one}
        style={({ pressed }) => [styles.place, { borderColor: border }, pressed && styles.pressed]}
      >
        <ThemedText type="smallBold" style={styles.number}>
          {number}
        </ThemedText>
      </Pressable>
      <View style={styles.book}>
        <BookLine
          title={book.title}
          titleLines={1}
          author={book.authors.join(", ")}
          coverUrl={book.coverUrl}
          coverWidth={28}
          end={
            <IconButton
              icon={Ellipsis}
              label={t("library.lists.order.bookOptions", { title: book.title })}
              onPress={onOptionsPress}
              isPlain
            />
          }
        />
      </View>
    </View>
  );
}

interface BookOptionsMenuProps {
  title: string;
  place: number;
  count: number;
  onMove: (from: number, to: number) => void;
  onRemove: () => void;
  onClose: () => void;
}

function BookOptionsMenu(props: BookOptionsMenuProps) {
  const { t } = useTranslation();
  const { place, onClose } = props;
  const last = props.count - 1;
  const then = (act: () => void) => () => {
    onClose();
    act();
  };

  return (
    <ActionMenu
      visible
      title={props.title}
      actions={[
        {
          label: t("library.lists.order.moveToTop"),
          isDisabled: place === 0,
          onPress: then(() => props.onMove(place, 0)),
        },
        {
          label: t("library.lists.order.moveToBottom"),
          isDisabled: place === last,
          onPress: then(() => props.onMove(place, last)),
        },
        {
          label: t("library.lists.order.removeFromList"),
          isDestructive: true,
          onPress: then(props.onRemove),
        },
      ]}
      onClose={onClose}
    />
  );
}

/** What a drag near the edges and a jump to a row need to know of the page's scroll view. */
function useScrollHost() {
  const frame = useRef<View>(null);
  const view = useRef<ScrollView>(null);
  const measures = useRef({ top: 0, height: 0, offset: 0, contentHeight: 0, listTop: 0 });
  const [host] = useState<ScrollHost>(() => ({
    measure: () => {
      const { top, height, offset, contentHeight } = measures.current;
      return { top, height, offset, maxOffset: Math.max(0, contentHeight - height) };
    },
    scrollTo: (offset) => {
      measures.current.offset = offset;
      view.current?.scrollTo({ y: offset, animated: false });
    },
  }));

  return {
    host,
    /** Brings a row of the list into the upper third of the page. */
    showRow(rowTop: number) {
      const { height, maxOffset } = host.measure();
      const wanted = measures.current.listTop + rowTop - height / 3;
      host.scrollTo(Math.max(0, Math.min(maxOffset, wanted)));
    },
    frameProps: {
      ref: frame,
      onLayout: () =>
        frame.current?.measureInWindow((_x, top, _width, height) => {
          Object.assign(measures.current, { top, height });
        }),
    },
    viewProps: {
      ref: view,
      scrollEventThrottle: 16,
      onScroll: ({ nativeEvent }: { nativeEvent: { contentOffset: { y: number } } }) => {
        measures.current.offset = nativeEvent.contentOffset.y;
      },
      onContentSizeChange: (_width: number, height: number) => {
        measures.current.contentHeight = height;
      },
    },
    listProps: {
      onLayout: ({ nativeEvent }: { nativeEvent: { layout: { y: number } } }) => {
        measures.current.listTop = nativeEvent.layout.y;
      },
    },
  };
}

const styles = StyleSheet.create({
  frame: { flex: 1 },
  content: { gap: Spacing.two, paddingBottom: Spacing.four },
  tools: { flexDirection: "row", alignItems: "center", gap: Spacing.two },
  row: { flex: 1, flexDirection: "row", alignItems: "center", gap: Spacing.two },
  place: {
    minWidth: 44,
    height: 36,
    justifyContent: "center",
    alignItems: "center",
    borderWidth: 1,
    borderRadius: Spacing.two,
  },
  pressed: { opacity: 0.6 },
  number: { fontVariant: ["tabular-nums"] },
  book: { flex: 1 },
});
