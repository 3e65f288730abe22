import Plus from "lucide-react-native/icons/plus";
import Trash2 from "lucide-react-native/icons/trash-2";
import { useState } from "react";
import { StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { BookLine } from "@/ui/BookLine";
import { Button } from "@/ui/Button";
import { ErrorText } from "@/ui/ErrorText";
import { useQuickChoice } from "@/ui/hooks";
import { IconButton } from "@/ui/IconButton";
import { moveItem } from "@/ui/reorder";
import { ReorderList } from "@/ui/ReorderList";
import { Spacing } from "@/ui/theme";
import { useTheme } from "@/ui/useTheme";

import { BookPickerSheet } from "./BookPickerSheet";
import { inOrder } from "./inOrder";
import type { ClubPickBook, ClubPickList } from "./replies";
import type { PickPartProps } from "./useClubPicks";

interface PickListBooksProps extends PickPartProps {
  list: ClubPickList;
}

/** What staff want of a list. Books that somebody else adds meanwhile are in neither part, and stay. */
interface ListEdit {
  books: readonly ClubPickBook[];
  removedIds: readonly string[];
}

/** The books of a list, for staff to add to, to take away and to put in order. */
export function PickListBooks({ list, picks }: PickListBooksProps) {
  const { t } = useTranslation();
  const { background } = useTheme();
  const [isAdding, setIsAdding] = useState(false);
  const edit = useQuickChoice<ListEdit>({ books: list.books, removedIds: [] }, (wanted) =>
    picks.changeBooks(list.id, (workIds) => {
      const kept = workIds.filter((id) => !wanted.removedIds.includes(id));
      const order = wanted.books.map((book) => book.work_id);
      return inOrder(kept, order, (id) => id);
    }),
  );
  const { books, removedIds } = edit.value;

  return (
    <View style={styles.section}>
      {books.length > 0 && (
        <ReorderList
          items={books}
          keyOf={(book) => book.work_id}
          rowHeight={64}
          isBusy={false}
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
                onPress={() =>
                  edit.choose({
                    books: books.filter((other) => other !== book),
                    removedIds: [...removedIds, book.work_id],
                  })
                }
                isPlain
              />
            </>
          )}
          onMove={(from, to) => edit.choose({ books: moveItem(books, from, to), removedIds })}
          testIDPrefix="pick-list"
          style={[styles.list, { backgroundColor: background }]}
        />
      )}
      <ErrorText message={edit.error} />
      <Button
        label={t("clubs.picks.addBook")}
        icon={Plus}
        variant="secondary"
        size="small"
        disabled={edit.isSaving}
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
