import { useTranslation } from "@/backend/i18n";

import { ActionMenu } from "./ActionMenu";
import type { IconComponent } from "./Button";
import { ThemedText } from "./ThemedText";

interface ConfirmMenuProps {
  visible: boolean;
  /** The question. */
  title: string;
  /** What follows from a yes. */
  message?: string;
  confirmLabel: string;
  confirmIcon?: IconComponent;
  confirmTestID?: string;
  /** False for what can be undone or harms nobody. */
  isDestructive?: boolean;
  onConfirm: () => void;
  cancelLabel?: string;
  onClose: () => void;
  isBusy?: boolean;
  error?: string | null;
}

/** Asks before something is deleted, left or thrown away. It stays open until its owner closes it. */
export function ConfirmMenu({
  message,
  confirmLabel,
  confirmIcon,
  confirmTestID,
  isDestructive = true,
  onConfirm,
  cancelLabel,
  onClose,
  isBusy = false,
  ...props
}: ConfirmMenuProps) {
  const { t } = useTranslation();
  const close = () => {
    if (!isBusy) onClose();
  };

  return (
    <ActionMenu
      {...props}
      isBusy={isBusy}
      onClose={close}
      header={message && <ThemedText themeColor="textSecondary">{message}</ThemedText>}
      actions={[
        {
          label: confirmLabel,
          icon: confirmIcon,
          onPress: onConfirm,
          isDestructive,
          testID: confirmTestID,
        },
        { label: cancelLabel ?? t("common.cancel"), onPress: close, isWayBack: true },
      ]}
    />
  );
}
