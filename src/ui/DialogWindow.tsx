import type { ReactNode } from "react";
import { useTranslation } from "react-i18next";
import {
  KeyboardAvoidingView,
  Pressable,
  type StyleProp,
  StyleSheet,
  View,
  type ViewStyle,
} from "react-native";

import { ModalLayer } from "./ModalLayer";
import { Spacing } from "./theme";

interface DialogWindowProps {
  visible: boolean;
  title: string;
  place: "center" | "bottom";
  /** A tap beside the panel; nothing happens while the dialog is busy. */
  onClose: () => void;
  isBusy?: boolean;
  /** The system's back action, or Escape. */
  onBack?: () => void;
  style: StyleProp<ViewStyle>;
  testID?: string;
  windowTestID?: string;
  children: ReactNode;
}

/** What menus, sheets and dialogs have in common: a panel over the dimmed page. */
export function DialogWindow({
  visible,
  title,
  place,
  onClose,
  isBusy = false,
  onBack = onClose,
  style,
  testID,
  windowTestID,
  children,
}: DialogWindowProps) {
  const { t } = useTranslation();
  return (
    <ModalLayer visible={visible} entrance={place === "bottom" ? "slide" : "fade"} onBack={onBack}>
      <KeyboardAvoidingView behavior="padding" testID={windowTestID} style={styles[place]}>
        <View
          role="dialog"
          aria-label={title}
          aria-modal
          testID={testID}
          style={[styles.panel, style]}
        >
          {children}
        </View>
        {/* Behind the panel but after it in the reading order. */}
        <Pressable
          aria-label={t("common.close")}
          disabled={isBusy}
          tabIndex={-1}
          onPress={onClose}
          style={StyleSheet.absoluteFill}
        />
      </KeyboardAvoidingView>
    </ModalLayer>
  );
}

const styles = StyleSheet.create({
  center: { flex: 1, padding: Spacing.four, justifyContent: "center", alignItems: "center" },
  bottom: { flex: 1, justifyContent: "flex-end", alignItems: "center" },
  panel: { width: "100%", zIndex: 1 },
});
