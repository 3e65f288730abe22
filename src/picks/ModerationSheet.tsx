import { useState } from "react";
import { useTranslation } from "react-i18next";

import { Button } from "@/ui/Button";
import { DialogSheet } from "@/ui/DialogSheet";
import { useAction } from "@/ui/hooks";
import { TextField } from "@/ui/TextField";

const REASON_LENGTH = 250;

interface ModerationSheetProps {
  /** Of the nominated book. */
  title: string;
  /** "Hide candidate" */
  actionLabel: string;
  onSave: (reason: string) => Promise<void>;
  onClose: () => void;
}

/** Asks staff why they set a nomination aside, or take it back. */
export function ModerationSheet({ title, actionLabel, onSave, onClose }: ModerationSheetProps) {
  const { t } = useTranslation();
  const [reason, setReason] = useState("");
  const save = useAction(async () => {
    const text = reason.trim();
    if (!text) throw new Error(t("clubs.picks.moderationReasonInvalid"));
    await onSave(text);
  });

  return (
    <DialogSheet
      visible
      title={title}
      onClose={onClose}
      isBusy={save.isBusy}
      footer={
        <>
          <Button
            label={t("common.cancel")}
            variant="secondary"
            disabled={save.isBusy}
            onPress={onClose}
          />
          <Button
            label={actionLabel}
            loading={save.isBusy}
            onPress={async () => {
              if (await save.run()) onClose();
            }}
          />
        </>
      }
    >
      <TextField
        label={t("clubs.picks.moderationReason")}
        value={reason}
        onChangeText={(text) => {
          setReason(text);
          save.clearError();
        }}
        maxLength={REASON_LENGTH}
        editable={!save.isBusy}
        helperText={save.error}
        helperTone="danger"
        multiline
        autoFocus
      />
    </DialogSheet>
  );
}
