/*
 * Draws the upcoming books as a list whose rows can be moved by a handle or by up and down
 * actions. Each row has a link to the book and a button for its options. It keeps no order itself:
 * a move is reported to the parent, which passes the books back in their new order.
 */
import Ellipsis from "lucide-react-native/icons/ellipsis";
import { Pressable, StyleSheet } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { pickWorkCoverUrl } from "@/catalog/covers";
import { BookLine } from "@/ui/BookLine";
import { IconButton } from "@/ui/IconButton";
import { ReorderList } from "@/ui/ReorderList";
import { Spacing } from "@/ui/theme";
import { useTheme } from "@/ui/useTheme";

import type { ClubBook } from "../clubs";

interface UpNextQueueProps {
  books: readonly ClubBook[];
  /** Something other than their order is being saved. */
  isBusy: boolean;
  /**
   * Not reached for a book whose `works` is null, as its link is disabled.
   */
  onOpen: (book: ClubBook) => void;
  /**
   * Open to a book without `works` too, so that staff can still act on its entry.
   */
  onOptions: (book: ClubBook) => void;
  /**
   * Both are places in `books`, so the parent has to apply them to the same list that it passed
   * in.
   */
  onMove: (from: number, to: number) => void;
}

/** The books of Up next, to be put in order. */
export function UpNextQueue(props: UpNextQueueProps) {
  const { books, isBusy, onOpen, onOptions, onMove } = props;
  const { t } = useTranslation();
  const { background } = useTheme();
  // Also names the book in the labels of its handle, link and options button, so a row without
  // `works` still has something to be read out.
  const titleOf = ({ works }: ClubBook) => works?.title ?? t("clubs.unavailableBook");

  // Rows are told apart by `work_id`, so a work may stand in `books` only once.
  return (
    <ReorderList
      items={books}
      keyOf={(book) => book.work_id}
      rowHeight={64}
      isBusy={isBusy}
      handleLabel={(book) => t("clubs.booksTab.dragHandle", { title: titleOf(book) })}
      handleHint={t("clubs.booksTab.dragHint")}
      moveLabels={{ up: t("clubs.booksTab.moveUp"), down: t("clubs.booksTab.moveDown") }}
      renderRow={(book) => (
        <>
          <Pressable
            role="link"
            aria-label={titleOf(book)}
            disabled={!book.works}
            onPress={() => onOpen(book)}
            style={({ pressed }) => [styles.book, pressed && styles.pressed]}
          >
            <BookLine
              title={titleOf(book)}
              coverUrl={pickWorkCoverUrl(book.works?.covers ?? [])}
              coverWidth={28}
            />
          </Pressable>
          <IconButton
            icon={Ellipsis}
            label={t("clubs.bookOptions", { title: titleOf(book) })}
            onPress={() => onOptions(book)}
            disabled={isBusy}
            isPlain
          />
        </>
      )}
      onMove={onMove}
      testIDPrefix="up-next"
      style={[styles.list, { backgroundColor: background }]}
    />
  );
}

const styles = StyleSheet.create({
  // Wider than the grips, whose focus ring stays inside.
  list: { borderRadius: Spacing.two, padding: Spacing.one },
  book: { flex: 1, justifyContent: "center" },
  pressed: { opacity: 0.6 },
});
