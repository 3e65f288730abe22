import ChevronRight from "lucide-react-native/icons/chevron-right";
import type { ReactNode } from "react";
import { Pressable, StyleSheet, View } from "react-native";

import { LoadingIndicator } from "@/ui/LoadingIndicator";
import { PressRoom, Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { useTheme } from "@/ui/useTheme";

interface OptionRowProps {
  /** A picture or an icon before the text. */
  picture: ReactNode;
  label: string;
  hint: string;
  accessibilityLabel?: string;
  isBusy?: boolean;
  disabled: boolean;
  onPress: () => void;
}

/** One way to begin a chat. */
export function OptionRow({
  picture,
  label,
  hint,
  accessibilityLabel = label,
  isBusy = false,
  disabled,
  onPress,
}: OptionRowProps) {
  const { textSecondary } = useTheme();
  return (
    <Pressable
      role="button"
      aria-label={accessibilityLabel}
      aria-disabled={disabled}
      aria-busy={isBusy}
      disabled={disabled}
      onPress={onPress}
      style={({ pressed }) => [styles.row, (pressed || (disabled && !isBusy)) && styles.dimmed]}
    >
      <View aria-hidden>{picture}</View>
      <View style={styles.text}>
        <ThemedText type="smallBold" numberOfLines={1}>
          {label}
        </ThemedText>
        <ThemedText type="small" themeColor="textSecondary" numberOfLines={2}>
          {hint}
        </ThemedText>
      </View>
      {isBusy ? (
        <LoadingIndicator />
      ) : (
        <View aria-hidden>
          <ChevronRight size={20} color={textSecondary} />
        </View>
      )}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  row: {
    minHeight: 56,
    flexDirection: "row",
    alignItems: "center",
    gap: Spacing.three,
    ...PressRoom,
    paddingVertical: Spacing.two,
  },
  text: { flex: 1, minWidth: 0 },
  dimmed: { opacity: 0.6 },
});
