import type { ReactNode } from "react";
import { StyleSheet } from "react-native";

import { DialogContent } from "./DialogContent";
import { DialogWindow } from "./DialogWindow";
import { Spacing } from "./theme";
import { useTheme } from "./useTheme";

interface DialogSheetProps {
  visible: boolean;
  title: string;
  onClose: () => void;
  /** Something chosen here is being saved: the dialog stays meanwhile, since a failure would show nowhere else. */
  isBusy?: boolean;
  children: ReactNode;
  footer?: ReactNode;
  testID?: string;
}

/** A form or a set of pictures in the middle of the screen, where a menu of rows isn't enough. */
export function DialogSheet({
  visible,
  title,
  onClose,
  isBusy = false,
  children,
  footer,
  testID,
}: DialogSheetProps) {
  const { backgroundElement } = useTheme();
  const close = () => {
    if (!isBusy) onClose();
  };
  return (
    <DialogWindow
      visible={visible}
      title={title}
      place="center"
      onClose={close}
      isBusy={isBusy}
      testID={testID}
      style={[styles.dialog, { backgroundColor: backgroundElement }]}
    >
      <DialogContent title={title} onClose={close} isBusy={isBusy} footer={footer}>
        {children}
      </DialogContent>
    </DialogWindow>
  );
}

const styles = StyleSheet.create({
  dialog: { maxWidth: 560, maxHeight: "85%", padding: Spacing.three, borderRadius: Spacing.three },
});
