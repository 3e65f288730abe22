import { useState } from "react";
import { useTranslation } from "react-i18next";

import { Button } from "@/ui/Button";
import { ErrorText } from "@/ui/ErrorText";
import { InlinePrompt } from "@/ui/InlinePrompt";

import { cancelImport, undoImport } from "../imports";
import { useImportAction } from "./useImportAction";

interface EndImportProps {
  importId: string;
  /** Its books are in the library already. */
  isUndo?: boolean;
  disabled?: boolean;
  onEnd: (isUndone: boolean) => void;
}

/** Cancels or undoes the import, once the reader has said so twice. */
export function EndImport({ importId, isUndo = false, disabled, onEnd }: EndImportProps) {
  const { t } = useTranslation();
  const [isAsking, setIsAsking] = useState(false);
  const end = useImportAction(async () => {
    setIsAsking(false);
    await (isUndo ? undoImport(importId) : cancelImport(importId));
    onEnd(isUndo);
  });

  if (isAsking) {
    return (
      <InlinePrompt
        message={t(isUndo ? "imports.done.undoConfirm" : "imports.cancelConfirm")}
        primaryLabel={t(isUndo ? "imports.done.undoYes" : "imports.cancelYes")}
        onPrimary={() => void end.run()}
        secondaryLabel={t("imports.keepGoing")}
        onSecondary={() => setIsAsking(false)}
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
          setIsAsking(true);
        }}
      />
    </>
  );
}
