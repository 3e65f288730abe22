import { getErrorMessage } from "@/backend/errors";
import { useTranslation } from "@/backend/i18n";
import { useLoad, useQuickChoice } from "@/ui/hooks";

import { BOOK_LIST_BOOK_LIMIT } from "../bookListRules";
import {
  getBookListBooks,
  getMyBookLists,
  type ListBook,
  removeBooksFromList,
  setBookListOrder,
} from "../bookLists";

/** The list as its reader wants it, with all that the backend hasn't heard of yet. */
interface Arrangement {
  books: ListBook[] | undefined;
  removedIds: string[];
  isMoved: boolean;
}

const toIds = (books: readonly ListBook[]) => books.map(({ workId }) => workId);

/** The books of a list, to be moved and removed. Every change shows at once and is saved as it is made. */
export function useListOrder(listId: string) {
  const { t } = useTranslation();
  const readBooks = () => getBookListBooks(listId, 0, BOOK_LIST_BOOK_LIMIT);
  const page = useLoad(() => Promise.all([getMyBookLists(), readBooks()]), [listId], {
    on: "focus",
    fallback: t("library.lists.loadFailed"),
  });
  const [lists, savedBooks] = page.data ?? [];

  async function save({ books = [], removedIds, isMoved }: Arrangement, before: Arrangement) {
    try {
      if (removedIds.length > 0) {
        await removeBooksFromList(listId, removedIds);
        page.update(([known, listed]) => [
          known,
          listed.filter(({ workId }) => !removedIds.includes(workId)),
        ]);
      }
      if (isMoved) {
        const seenIds = toIds(before.books ?? []).filter((id) => !removedIds.includes(id));
        await setBookListOrder(listId, toIds(books), seenIds);
        page.update(([known]) => [known, books]);
      }
    } catch (error) {
      // The change may have arrived all the same. What the backend holds shows in any case.
      const held = await readBooks().catch(() => null);
      if (held) page.update(([known]) => [known, held]);
      if (held && toIds(held).join() === toIds(books).join()) return;
      const fallback = t(isMoved ? "library.lists.order.saveFailed" : "common.genericError");
      throw new Error(getErrorMessage(error, fallback), { cause: error });
    }
  }
  const saved: Arrangement = { books: savedBooks, removedIds: [], isMoved: false };
  const { value: wanted, choose, isSaving, error } = useQuickChoice(saved, save);

  return {
    list: lists?.find(({ id }) => id === listId),
    /** Undefined until they are known. */
    books: wanted.books,
    loadError: page.isLoading ? null : page.error,
    reload: page.reload,
    isSaving,
    saveError: error,
    arrange: (books: ListBook[]) => choose({ ...wanted, books, isMoved: true }),
    remove: (workId: string) =>
      choose({
        ...wanted,
        books: wanted.books?.filter((book) => book.workId !== workId),
        removedIds: [...wanted.removedIds, workId],
      }),
  };
}
