/*
 * Supplies the book picker with its state and handlers. A choice is first resolved to a work id,
 * importing the book if needed, and then added at the place that the picker is open for. Conflicts
 * end in a notice, and replacing the current book goes through a confirmation first.
 */
import { useTranslation } from "@/backend/i18n";
import { useOwnPage } from "@/navigation/navigation";
import { useStable } from "@/ui/hooks";

import { addClubBook } from "../clubs";
import type { ClubPartProps } from "../clubView";
import { changeClubBooks } from "./changeClubBooks";
import type { ClubBookPickerProps } from "./ClubBookPicker";
import { getClubBookConflict } from "./clubBooks";
import { type ClubBookChoice, getPickedWorkId } from "./pickedBook";

const CONFLICT_TEXTS = {
  current: "clubs.alreadyCurrent",
  upcoming: "clubs.alreadyUpNext",
} as const;

/** Brings a book into the club, at the place for which the picker is open. */
export function useBookPick({ clubId, club, page, view, show }: ClubPartProps) {
  const { t } = useTranslation();
  const ownPage = useOwnPage();
  const { picker } = view;

  // Captions by work id. Upcoming books are marked only when picking for Up next, because they may
  // still be made current.
  const listedBooks = new Map<string, string>();
  for (const { work_id: workId, status } of page.books) {
    if (status === "upcoming" && picker === "upcoming")
      listedBooks.set(workId, t("clubs.upcoming"));
    if (status === "current") listedBooks.set(workId, t("clubs.current"));
  }

  // After the wait for an import, the club may have changed and the picker may be closed.
  const add = useStable(async (workId: string) => {
    if (!picker || !ownPage.isShown()) return;
    const conflict = getClubBookConflict(page.books, workId, picker);
    if (conflict) return show({ notice: t(CONFLICT_TEXTS[conflict]) });

    // After a failure, the change counts as done only if the book stands at the place asked for: a
    // book found as current doesn't prove that it was added to Up next.
    const action = () =>
      changeClubBooks(
        clubId,
        () => addClubBook(clubId, workId, picker),
        (books) => getClubBookConflict(books, workId, picker) === picker,
      );
    // Nothing is saved yet; the action is handed to the confirmation, and the picker closes.
    if (picker === "current" && page.books.some(({ status }) => status === "current")) {
      const [message, label] = [t("clubs.replaceWarning"), t("clubs.makeCurrent")];
      show({ picker: null, confirmation: { message, label, action } });
    } else if (await club.run(action)) {
      show({ picker: null });
    }
  });

  async function select(choice: ClubBookChoice) {
    // Carries the id out of the callback. If the import fails it stays unset, and nothing is
    // added.
    const picked: { workId?: string } = {};
    await club.run(async () => {
      picked.workId = await getPickedWorkId(choice);
    }, false);
    if (picked.workId) await add(picked.workId);
  }

  return {
    isBusy: club.isBusy,
    error: club.error,
    listedBooks,
    onSelect: (choice) => void select(choice),
    onCancel: () => show({ picker: null }),
  } satisfies ClubBookPickerProps;
}
