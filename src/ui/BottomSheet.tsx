import type { ReactNode } from "react";
import { StyleSheet, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";

import { DialogContent } from "./DialogContent";
import { DialogWindow } from "./DialogWindow";
import { Spacing } from "./theme";
import { useTheme } from "./useTheme";

interface BottomSheetProps {
  visible: boolean;
  title: string;
  onClose: () => void;
  /** What the system's back action does where a sheet has several steps. */
  onBack?: () => void;
  /** Each of those steps begins at its top. */
  stepKey?: string;
  children: ReactNode;
  footer?: ReactNode;
  testID?: string;
  closeTestID?: string;
}

/** A panel from the bottom edge that holds a whole form; it rises above the keyboard. */
export function BottomSheet({
  visible,
  title,
  onClose,
  onBack = onClose,
  stepKey,
  children,
  footer,
  testID,
  closeTestID,
}: BottomSheetProps) {
  const palette = useTheme();
  const { bottom } = useSafeAreaInsets();

  return (
    <DialogWindow
      visible={visible}
      title={title}
      place="bottom"
      onClose={onClose}
      onBack={onBack}
      testID={testID}
      windowTestID="bottom-sheet-keyboard"
      style={[
        styles.sheet,
        {
          backgroundColor: palette.backgroundElement,
          paddingBottom: Math.max(bottom, Spacing.three),
        },
      ]}
    >
      <View style={[styles.handle, { backgroundColor: palette.backgroundSelected }]} aria-hidden />
      <DialogContent
        title={title}
        onClose={onClose}
        stepKey={stepKey}
        footer={footer}
        closeTestID={closeTestID}
      >
        {children}
      </DialogContent>
    </DialogWindow>
  );
}

const styles = StyleSheet.create({
  sheet: {
    maxWidth: 640,
    maxHeight: "92%",
    paddingTop: Spacing.two,
    paddingHorizontal: Spacing.three,
    borderTopLeftRadius: Spacing.four,
    borderTopRightRadius: Spacing.four,
  },
  handle: { alignSelf: "center", width: 40, height: 4, borderRadius: 2, marginBottom: Spacing.two },
});
