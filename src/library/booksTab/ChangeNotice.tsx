import { useTranslation } from "react-i18next";

import { UndoBar } from "@/ui/UndoBar";

import type { BookList } from "../bookLists";
import type { FinishDatesResult } from "../bulkChanges";
import { type ListAddition, namesMissingList } from "../lists/additions";
import { ListAddedNote } from "../lists/ListAddedNote";

/** What was last done with the selected books. */
export type Change =
  | { kind: "updated"; result: FinishDatesResult }
  /** With the reader's lists as they were known before. */
  | { kind: "added"; addition: ListAddition; listsBefore: readonly BookList[] | null };

interface ChangeNoticeProps {
  change: Change;
  lists: readonly BookList[] | null;
  onDismiss: () => void;
  onUndone: () => void;
}

/** Tells of a change until the reader has read it, or can't take it back any more. */
export function ChangeNotice({ change, lists, onDismiss, onUndone }: ChangeNoticeProps) {
  const { t } = useTranslation();

  if (change.kind === "added") {
    const { addition, listsBefore } = change;
    const isListGone = lists && lists !== listsBefore && namesMissingList(addition, lists);
    return isListGone ? null : (
      <ListAddedNote addition={addition} onDismiss={onDismiss} onUndone={onUndone} />
    );
  }

  const { changed, kept } = change.result;
  return (
    <UndoBar
      message={t("library.select.done", { count: changed })}
      detail={kept > 0 ? t("library.select.keptFinishDates", { count: kept }) : null}
      onClose={onDismiss}
    />
  );
}
