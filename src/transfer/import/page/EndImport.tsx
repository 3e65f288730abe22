import { useState } from "react";

import { useTranslation } from "@/backend/i18n";
import { Button } from "@/ui/Button";
import { ErrorText } from "@/ui/ErrorText";
import { InlinePrompt } from "@/ui/InlinePrompt";

import { cancelImport, getCurrentImport, ImportRequestError, undoImport } from "../imports";
import { useImportAction } from "./useImportAction";

interface EndImportProps {
  importId: string;
  /** Its books are in the library already. */
  isUndo?: boolean;
  disabled?: boolean;
  /** Learns whether the reader has a question to answer. */
  onAsk?: (isAsking: boolean) => void;
  onGone: () => Promise<void>;
  onEnd: (isUndone: boolean) => void;
}

/** Cancels or undoes the import, once the reader has said so twice. */
export function EndImport({ importId, isUndo = false, disabled, ...props }: EndImportProps) {
  const { onAsk, onGone, onEnd } = props;
  const { t } = useTranslation();
  const [isAsking, setIsAsking] = useState(false);
  const ask = (isOpen: boolean) => {
    setIsAsking(isOpen);
    onAsk?.(isOpen);
  };
  const end = useImportAction(async () => {
    setIsAsking(false);
    await (isUndo ? undoImport(importId) : cancelUnlessAdded(importId));
    onEnd(isUndo);
  }, onGone);

  if (isAsking) {
    return (
      <InlinePrompt
        message={t(isUndo ? "imports.done.undoConfirm" : "imports.cancelConfirm")}
        primaryLabel={t(isUndo ? "imports.done.undoYes" : "imports.cancelYes")}
        onPrimary={() => void end.run().then(() => onAsk?.(false))}
        secondaryLabel={t("imports.keepGoing")}
        onSecondary={() => ask(false)}
      />
    );
  }
  return (
    <>
      <ErrorText message={end.error} />
      <Button
        label={t(isUndo ? "imports.done.undo" : "imports.cancel")}
        variant={isUndo ? "secondary" : "ghost"}
        loading={end.isBusy}
        disabled={disabled}
        onPress={() => {
          end.clearError();
          ask(true);
        }}
      />
    </>
  );
}

/** Another device may have added the books that this one says aren't there yet. */
async function cancelUnlessAdded(importId: string): Promise<void> {
  const newest = await getCurrentImport();
  if (newest?.status === "completed") throw new ImportRequestError("unavailable");
  await cancelImport(importId);
}
