import type { ReactNode } from "react";
import { Modal, StyleSheet } from "react-native";
import { GestureHandlerRootView } from "react-native-gesture-handler";

import { useTheme } from "./useTheme";

export interface ModalLayerProps {
  visible: boolean;
  entrance: "fade" | "slide";
  /** The system's back action, or Escape. */
  onBack: () => void;
  children: ReactNode;
}

/** A dimming layer over everything else. Gestures need a root of their own in it. */
export function ModalLayer({ visible, entrance, onBack, children }: ModalLayerProps) {
  const { overlay } = useTheme();
  return (
    <Modal visible={visible} onRequestClose={onBack} animationType={entrance} transparent>
      <GestureHandlerRootView style={[styles.layer, { backgroundColor: overlay }]}>
        {children}
      </GestureHandlerRootView>
    </Modal>
  );
}

const styles = StyleSheet.create({ layer: { flex: 1 } });
