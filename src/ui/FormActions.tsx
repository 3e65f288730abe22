import { useTranslation } from "react-i18next";

import { Button, type IconComponent } from "./Button";
import { ButtonRow } from "./ButtonRow";
import { ErrorText } from "./ErrorText";

interface FormActionsProps {
  label: string;
  icon?: IconComponent;
  saving: { isBusy: boolean; error: string | null };
  /** What is filled in can't be saved yet. */
  disabled?: boolean;
  onSave: () => void;
  onCancel: () => void;
}

/** The end of a small form: why it couldn't be saved, and the two ways out of it. */
export function FormActions({ saving, onSave, onCancel, ...save }: FormActionsProps) {
  const { t } = useTranslation();
  return (
    <>
      <ErrorText message={saving.error} />
      <ButtonRow>
        <Button {...save} size="small" loading={saving.isBusy} onPress={onSave} />
        <Button
          label={t("common.cancel")}
          variant="secondary"
          size="small"
          disabled={saving.isBusy}
          onPress={onCancel}
        />
      </ButtonRow>
    </>
  );
}
