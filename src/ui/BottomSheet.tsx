import X from "lucide-react-native/icons/x";
import type { ReactNode } from "react";
import { useTranslation } from "react-i18next";
import { KeyboardAvoidingView, Modal, Pressable, ScrollView, StyleSheet, View } from "react-native";
import { GestureHandlerRootView } from "react-native-gesture-handler";
import { useSafeAreaInsets } from "react-native-safe-area-context";

import { IconButton } from "./IconButton";
import { RaisedSurfaceContext } from "./raisedSurface";
import { Spacing } from "./theme";
import { ThemedText } from "./ThemedText";
import { useTheme } from "./useTheme";

interface BottomSheetProps {
  visible: boolean;
  title: string;
  onClose: () => void;
  /** What the system's back action does where a sheet has several steps. */
  onBack?: () => void;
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
  children,
  footer,
  testID,
  closeTestID,
}: BottomSheetProps) {
  const { t } = useTranslation();
  const palette = useTheme();
  const { bottom } = useSafeAreaInsets();

  return (
    <Modal visible={visible} onRequestClose={onBack} animationType="slide" transparent>
      <GestureHandlerRootView style={styles.fill}>
        <KeyboardAvoidingView
          behavior="padding"
          testID="bottom-sheet-keyboard"
          style={[styles.window, { backgroundColor: palette.overlay }]}
        >
          <Pressable
            aria-label={t("common.close")}
            tabIndex={-1}
            onPress={onClose}
            style={StyleSheet.absoluteFill}
          />
          <View
            role="dialog"
            aria-label={title}
            aria-modal
            testID={testID}
            style={[
              styles.sheet,
              {
                backgroundColor: palette.backgroundElement,
                paddingBottom: Math.max(bottom, Spacing.three),
              },
            ]}
          >
            <View
              style={[styles.handle, { backgroundColor: palette.backgroundSelected }]}
              aria-hidden
            />
            <View style={styles.titleRow}>
              <ThemedText type="subtitle" role="heading" style={styles.title}>
                {title}
              </ThemedText>
              <IconButton
                icon={X}
                label={t("common.close")}
                onPress={onClose}
                testID={closeTestID}
                isPlain
              />
            </View>
            <RaisedSurfaceContext value={true}>
              <ScrollView
                style={styles.body}
                contentContainerStyle={styles.bodyContent}
                keyboardShouldPersistTaps="handled"
              >
                {children}
              </ScrollView>
              {footer && (
                <View style={[styles.footer, { borderTopColor: palette.border }]}>{footer}</View>
              )}
            </RaisedSurfaceContext>
          </View>
        </KeyboardAvoidingView>
      </GestureHandlerRootView>
    </Modal>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  window: { flex: 1, justifyContent: "flex-end", alignItems: "center" },
  sheet: {
    width: "100%",
    maxWidth: 640,
    maxHeight: "92%",
    paddingTop: Spacing.two,
    paddingHorizontal: Spacing.three,
    borderTopLeftRadius: Spacing.four,
    borderTopRightRadius: Spacing.four,
  },
  handle: { alignSelf: "center", width: 40, height: 4, borderRadius: 2 },
  titleRow: {
    flexDirection: "row",
    alignItems: "center",
    gap: Spacing.two,
    marginTop: Spacing.two,
  },
  title: { flex: 1, fontSize: 20, lineHeight: 26 },
  body: { flexGrow: 0, flexShrink: 1 },
  bodyContent: { paddingVertical: Spacing.three, gap: Spacing.four },
  footer: {
    flexDirection: "row",
    flexWrap: "wrap",
    justifyContent: "space-between",
    gap: Spacing.two,
    paddingTop: Spacing.three,
    borderTopWidth: StyleSheet.hairlineWidth,
  },
});
