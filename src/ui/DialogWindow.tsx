import type { ReactNode } from "react";
import {
  KeyboardAvoidingView,
  Platform,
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

// In a browser the layer is a dialog itself, and has the name.
const isNamedHere = Platform.OS !== "web";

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
  return (
    <ModalLayer
      visible={visible}
      title={title}
      entrance={place === "bottom" ? "slide" : "fade"}
      onBack={onBack}
    >
      <KeyboardAvoidingView behavior="padding" testID={windowTestID} style={styles[place]}>
        <View
          {...(isNamedHere && { role: "dialog", "aria-label": title, "aria-modal": true })}
          testID={testID}
          style={[styles.panel, style]}
        >
          {children}
        </View>
        {/* Behind the panel. Who can't see it has the panel's own way out. */}
        <Pressable
          aria-hidden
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
