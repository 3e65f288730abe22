import type { ReactNode } from "react";
import { Modal, StyleSheet, TextInput } from "react-native";
import { GestureHandlerRootView } from "react-native-gesture-handler";

import { useJustShown } from "./doubleTap";
import { showKeyboardSoon } from "./showKeyboard";
import { useTheme } from "./useTheme";

export interface ModalLayerProps {
  visible: boolean;
  /** What is shown. The tap that brought it can't answer it. */
  title: string;
  entrance: "fade" | "slide";
  /** The system's back action, or Escape. */
  onBack: () => void;
  children: ReactNode;
}

/** A dimming layer over everything else. Gestures need a root of their own in it. */
export function ModalLayer({ visible, title, entrance, onBack, children }: ModalLayerProps) {
  const { overlay } = useTheme();
  const isJustShown = useJustShown(visible ? title : null);

  return (
    <Modal
      visible={visible}
      onRequestClose={onBack}
      onShow={showKeyboardForFirstField}
      animationType={entrance}
      transparent
    >
      <GestureHandlerRootView
        onStartShouldSetResponderCapture={isJustShown}
        style={[styles.layer, { backgroundColor: overlay }]}
      >
        {children}
      </GestureHandlerRootView>
    </Modal>
  );
}

/** The field with `autoFocus` has its cursor by now, but not the keyboard. */
function showKeyboardForFirstField(): void {
  showKeyboardSoon(TextInput.State.currentlyFocusedInput);
}

const styles = StyleSheet.create({ layer: { flex: 1 } });
