import X from "lucide-react-native/icons/x";
import { StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";

import { Button } from "./Button";
import { ErrorText } from "./ErrorText";
import { IconButton } from "./IconButton";
import { Spacing } from "./theme";
import { ThemedText } from "./ThemedText";
import { useTheme } from "./useTheme";

interface UndoBarProps {
  /** What was done. */
  message: string;
  detail?: string | null;
  /** Left out when it can't be taken back. */
  onUndo?: () => void;
  isUndoing?: boolean;
  disabled?: boolean;
  onClose?: () => void;
  closeLabel?: string;
  error?: string | null;
}

/** Says what was just done and offers to take it back. */
export function UndoBar({
  message,
  detail,
  onUndo,
  isUndoing = false,
  disabled = false,
  onClose,
  closeLabel,
  error,
}: UndoBarProps) {
  const { t } = useTranslation();
  const { accentSurface } = useTheme();
  return (
    <View style={[styles.bar, { backgroundColor: accentSurface }]}>
      <View style={styles.text} aria-live="polite">
        <ThemedText type="smallBold">{message}</ThemedText>
        {Boolean(detail) && <ThemedText type="small">{detail}</ThemedText>}
        <ErrorText message={error} />
      </View>
      {onUndo && (
        <Button
          label={t("discover.feed.undo")}
          variant="ghost"
          size="small"
          onPress={onUndo}
          loading={isUndoing}
          disabled={disabled}
        />
      )}
      {onClose && (
        <IconButton
          icon={X}
          label={closeLabel ?? t("common.close")}
          onPress={onClose}
          disabled={isUndoing}
          isPlain
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  bar: {
    flexDirection: "row",
    alignItems: "center",
    minHeight: 52,
    gap: Spacing.one,
    paddingVertical: Spacing.one,
    paddingLeft: Spacing.three,
    paddingRight: Spacing.one,
    borderRadius: Spacing.two,
  },
  text: { flex: 1, paddingVertical: Spacing.one },
});
