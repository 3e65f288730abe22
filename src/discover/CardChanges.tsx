import { useEffect } from "react";

import { useTranslation } from "@/backend/i18n";
import { unfinishQuestionKey } from "@/library/unfinish";
import { ConfirmMenu } from "@/ui/ConfirmMenu";
import { useFormatLocale } from "@/ui/formatLocale";
import { useAction, useStable } from "@/ui/hooks";
import { formatPartialDay } from "@/ui/partialDay";
import { UndoBar } from "@/ui/UndoBar";

import type { CardActions, CardChange, UnfinishQuestion } from "./useCardActions";

const SHOWN_FOR_MS = 8000;

/** What was just done to books of the feed, each with its way back. */
export function CardChanges({ actions }: { actions: CardActions }) {
  const { changes, question } = actions;
  return (
    <>
      {changes.map((change) => (
        <ChangeBar
          key={`${change.kind} ${change.workId}`}
          change={change}
          onUndo={() => actions.undo(change)}
          disabled={actions.pending !== null}
          onClose={() => actions.forget(change.kind)}
        />
      ))}
      {question && (
        <UnfinishMenu
          question={question}
          onConfirm={() => actions.confirmUnfinish(question)}
          onClose={actions.closeQuestion}
        />
      )}
    </>
  );
}

interface ChangeBarProps {
  change: CardChange;
  onUndo: () => Promise<void>;
  disabled: boolean;
  onClose: () => void;
}

function ChangeBar({ change, onUndo, disabled, onClose }: ChangeBarProps) {
  const { t } = useTranslation();
  const undo = useAction(onUndo);
  useClosing(onClose, !undo.isBusy && !undo.error);
  return (
    <UndoBar
      message={t(`discover.feed.${change.kind}`, { title: change.title })}
      onUndo={() => void undo.run()}
      isUndoing={undo.isBusy}
      disabled={disabled}
      onClose={onClose}
      error={undo.error}
    />
  );
}

/** Closes a bar by itself, unless something about it still goes on. */
export function useClosing(onClose: () => void, isDone = true): void {
  const close = useStable(onClose);
  useEffect(() => {
    if (!isDone) return;
    const timer = setTimeout(close, SHOWN_FOR_MS);
    return () => clearTimeout(timer);
  }, [close, isDone]);
}

interface UnfinishMenuProps {
  question: UnfinishQuestion;
  onConfirm: () => Promise<void>;
  onClose: () => void;
}

function UnfinishMenu({ question, onConfirm, onClose }: UnfinishMenuProps) {
  const { t } = useTranslation();
  const locale = useFormatLocale();
  const confirmation = useAction(onConfirm);
  const { finishedOn: on, finishedPrecision: precision } = question.result;
  return (
    <ConfirmMenu
      visible
      title={t(unfinishQuestionKey(question.result), {
        title: question.title,
        date: on ? formatPartialDay({ on, precision }, locale) : "",
      })}
      confirmLabel={t("book.unfinish.action")}
      onConfirm={() => void confirmation.run()}
      onClose={onClose}
      isBusy={confirmation.isBusy}
      error={confirmation.error}
    />
  );
}
