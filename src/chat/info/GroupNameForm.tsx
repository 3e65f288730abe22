import { useState } from "react";

import { useTranslation } from "@/backend/i18n";
import { useUnsavedChanges } from "@/ui/drafts";
import { FormActions } from "@/ui/FormActions";
import { useAction } from "@/ui/hooks";
import { TextField } from "@/ui/TextField";

interface GroupNameFormProps {
  name: string;
  onSave: (name: string) => Promise<void>;
  onClose: () => void;
}

export function GroupNameForm({ name, onSave, onClose }: GroupNameFormProps) {
  const { t } = useTranslation();
  /** The page may show the new one before the form learns that it was saved. */
  const [nameBefore] = useState(name);
  const [text, setText] = useState(name);
  const save = useAction(async () => {
    await onSave(text);
    onClose();
  });
  const canSave = text.trim() !== nameBefore;
  useUnsavedChanges(canSave);

  return (
    <>
      <TextField
        label={t("chat.info.groupName")}
        value={text}
        onChangeText={setText}
        maxLength={100}
        autoFocus
        readOnly={save.isBusy}
        onSubmitEditing={() => canSave && void save.run()}
      />
      <FormActions
        label={t("chat.info.save")}
        saving={save}
        disabled={!canSave}
        onSave={() => void save.run()}
        onCancel={onClose}
      />
    </>
  );
}
