import ChevronRight from "lucide-react-native/icons/chevron-right";
import { Pressable, StyleSheet, View } from "react-native";

import { PressRoom, Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { useTheme } from "@/ui/useTheme";

interface FigureRowProps {
  label: string;
  value: string;
  onPress?: () => void;
}

/** A label with its value at the end of the line. */
export function FigureRow({ label, value, onPress }: FigureRowProps) {
  const { textSecondary } = useTheme();
  const spokenLabel = `${label}: ${value}`;
  const content = (
    <>
      <ThemedText type="small" themeColor="textSecondary" style={styles.label}>
        {label}
      </ThemedText>
      <ThemedText type="small">{value}</ThemedText>
    </>
  );
  if (!onPress) {
    return (
      <View accessible role="group" aria-label={spokenLabel} style={styles.row}>
        {content}
      </View>
    );
  }
  return (
    <Pressable
      role="button"
      aria-label={spokenLabel}
      onPress={onPress}
      style={({ pressed }) => [styles.row, pressed && styles.pressed]}
    >
      {content}
      <View aria-hidden>
        <ChevronRight size={16} color={textSecondary} />
      </View>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  row: {
    minHeight: 44,
    flexDirection: "row",
    alignItems: "center",
    gap: Spacing.two,
    ...PressRoom,
  },
  label: { flex: 1 },
  pressed: { opacity: 0.7 },
});
