import Plus from "lucide-react-native/icons/plus";
import Trash2 from "lucide-react-native/icons/trash-2";
import { useState } from "react";
import { useTranslation } from "react-i18next";
import { StyleSheet, View } from "react-native";

import { BookLine } from "@/ui/BookLine";
import { Button } from "@/ui/Button";
import { ErrorText } from "@/ui/ErrorText";
import { useAction } from "@/ui/hooks";
import { IconButton } from "@/ui/IconButton";
import { moveItem } from "@/ui/reorder";
import { ReorderList } from "@/ui/ReorderList";
import { Spacing } from "@/ui/theme";
import { useTheme } from "@/ui/useTheme";

import { BookPickerSheet } from "./BookPickerSheet";
import type { ClubPickBook, ClubPickList } from "./replies";
import type { PickPartProps } from "./useClubPicks";

interface PickListBooksProps extends PickPartProps {
  list: ClubPickList;
}

/** The books of a list, for staff to add to, to take away and to put in order. */
export function PickListBooks({ list, picks }: PickListBooksProps) {
  const { t } = useTranslation();
  const { background } = useTheme();
  const [isAdding, setIsAdding] = useState(false);
  /** As the last change will leave them, while it is saved. */
  const [nextBooks, setNextBooks] = useState<readonly ClubPickBook[]>([]);
  const save = useAction((change: (workIds: string[]) => string[]) =>
    picks.changeBooks(list.id, change),
  );
  const books = save.isBusy ? nextBooks : list.books;

  function move(from: number, to: number) {
    const moved = books[from]?.work_id;
    setNextBooks(moveItem(books, from, to));
    void save.run((workIds) => moveItem(workIds, workIds.indexOf(moved ?? ""), to));
  }
  function remove({ work_id: removed }: ClubPickBook) {
    setNextBooks(books.filter((book) => book.work_id !== removed));
    void save.run((workIds) => workIds.filter((id) => id !== removed));
  }

  return (
    <View style={styles.section}>
      {books.length > 0 && (
        <ReorderList
          items={books}
          keyOf={(book) => book.work_id}
          rowHeight={64}
          isBusy={save.isBusy}
          handleLabel={({ title }) => t("clubs.booksTab.dragHandle", { title })}
          handleHint={t("library.lists.order.dragHint")}
          moveLabels={{ up: t("clubs.booksTab.moveUp"), down: t("clubs.booksTab.moveDown") }}
          renderRow={(book) => (
            <>
              <View style={styles.book}>
                <BookLine title={book.title} coverUrl={book.cover_url} coverWidth={28} />
              </View>
              <IconButton
                icon={Trash2}
                label={`${t("clubs.picks.removeBook")}: ${book.title}`}
                disabled={save.isBusy}
                onPress={() => remove(book)}
                isPlain
              />
            </>
          )}
          onMove={move}
          testIDPrefix="pick-list"
          style={[styles.list, { backgroundColor: background }]}
        />
      )}
      <ErrorText message={save.error} />
      <Button
        label={t("clubs.picks.addBook")}
        icon={Plus}
        variant="secondary"
        size="small"
        disabled={save.isBusy}
        onPress={() => setIsAdding(true)}
      />
      {isAdding && (
        <BookPickerSheet
          title={t("clubs.picks.addBook")}
          onPick={(added) => picks.changeBooks(list.id, (workIds) => [...workIds, added])}
          onClose={() => setIsAdding(false)}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  section: { gap: Spacing.two },
  // Wider than the grips, whose focus ring stays inside.
  list: { borderRadius: Spacing.two, padding: Spacing.one },
  book: { flex: 1 },
});
