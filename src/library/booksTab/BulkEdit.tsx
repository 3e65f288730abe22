import { useState } from "react";

import { getErrorMessage } from "@/backend/errors";
import { useTranslation } from "@/backend/i18n";
import { ActionMenu } from "@/ui/ActionMenu";
import { useAction } from "@/ui/hooks";

import { type BookList, moveBooksOnList } from "../bookLists";
import type { FinishDatesResult } from "../bulkChanges";
import type { ListAddition } from "../lists/additions";
import { AddToListSheet } from "../lists/AddToListSheet";
import type { LibraryPlace } from "../places";
import type { ReadingStatus } from "../readingStatus";
import { BulkEditBar } from "./BulkEditBar";
import { BulkEditDialog } from "./BulkEditDialog";
import {
  type BulkRequest,
  type BulkSelection,
  getMoreRequests,
  isDestructiveRequest,
} from "./bulkRules";
import { getRequestLabel } from "./bulkTexts";

const STATUS_CHOICES: ReadingStatus[] = ["reading", "finished", "did_not_finish", "not_started"];

interface BulkEditProps {
  place: LibraryPlace;
  list: BookList | null;
  selection: BulkSelection;
  isSelectingAll: boolean;
  message: string | null;
  onMessage: (message: string | null) => void;
  onSelectAll: () => void;
  onCancel: () => void;
  onDone: (result: FinishDatesResult) => void;
  onAdded: (addition: ListAddition) => void;
}

/** All that can be done with the selected books. */
export function BulkEdit({
  place,
  list,
  selection,
  isSelectingAll,
  message,
  onMessage,
  onSelectAll,
  onCancel,
  onDone,
  onAdded,
}: BulkEditProps) {
  const { t } = useTranslation();
  const [open, setOpen] = useState<"lists" | "status" | "more" | null>(null);
  const [request, setRequest] = useState<BulkRequest | null>(null);
  const moreRequests = getMoreRequests(place);
  const close = () => setOpen(null);

  const move = useAction(async (edge: "top" | "bottom") => {
    if (!list) return;
    onMessage(t("common.saving"));
    try {
      await moveBooksOnList(list.id, (workId) => selection.has(workId), edge);
      onDone({ changed: selection.size, kept: 0 });
    } catch (error) {
      onMessage(getErrorMessage(error));
    }
  });

  function choose(chosen: BulkRequest) {
    close();
    if (chosen.kind === "listTop") void move.run("top");
    else if (chosen.kind === "listBottom") void move.run("bottom");
    else setRequest(chosen);
  }
  const toAction = (choice: BulkRequest) => ({
    label: getRequestLabel(t, choice),
    isDestructive: isDestructiveRequest(choice),
    onPress: () => choose(choice),
  });

  return (
    <>
      <BulkEditBar
        count={selection.size}
        isSelectingAll={isSelectingAll}
        message={message}
        onSelectAll={onSelectAll}
        onCancel={onCancel}
        onAddToList={() => setOpen("lists")}
        onChangeStatus={() => setOpen("status")}
        onMore={moreRequests.length > 0 ? () => setOpen("more") : undefined}
      />
      <ActionMenu
        visible={open === "status"}
        title={t("library.select.changeStatus")}
        actions={STATUS_CHOICES.map((status) => toAction({ kind: "status", status }))}
        onClose={close}
      />
      <ActionMenu
        visible={open === "more"}
        title={t("library.select.more")}
        actions={moreRequests.map(toAction)}
        onClose={close}
      />
      <BulkEditDialog
        request={request}
        books={[...selection.values()]}
        list={list}
        onClose={() => setRequest(null)}
        onDone={onDone}
      />
      <AddToListSheet
        visible={open === "lists"}
        workIds={[...selection.keys()]}
        onClose={close}
        onAdded={onAdded}
      />
    </>
  );
}
