import ChevronRight from "lucide-react-native/icons/chevron-right";
import { Pressable, StyleSheet, View } from "react-native";

import { PressRoom, Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { useDimmed } from "@/ui/useDimmed";
import { useTheme } from "@/ui/useTheme";

interface SettingRowProps {
  label: string;
  help?: string | null;
  /** How it stands now. */
  value?: string;
  /** Left out while there is nothing to open; the row then only says so. */
  onPress?: () => void;
  isDestructive?: boolean;
  disabled?: boolean;
}

/** Opens the page or the menu behind a setting. */
export function SettingRow({
  label,
  help,
  value,
  onPress,
  isDestructive = false,
  disabled = false,
}: SettingRowProps) {
  const { textSecondary } = useTheme();
  const isDimmed = useDimmed(disabled);
  return (
    <Pressable
      role={onPress && "button"}
      aria-disabled={disabled}
      disabled={disabled || !onPress}
      onPress={onPress}
      style={({ pressed }) => [styles.row, (pressed || isDimmed) && styles.dimmed]}
    >
      <View style={styles.text}>
        <ThemedText themeColor={isDestructive ? "danger" : "text"}>{label}</ThemedText>
        {Boolean(help) && (
          <ThemedText type="small" themeColor="textSecondary">
            {help}
          </ThemedText>
        )}
      </View>
      {Boolean(value) && (
        <ThemedText type="small" themeColor="textSecondary" style={styles.value}>
          {value}
        </ThemedText>
      )}
      {onPress && (
        <View aria-hidden>
          <ChevronRight size={20} color={textSecondary} />
        </View>
      )}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  row: {
    minHeight: 48,
    flexDirection: "row",
    alignItems: "center",
    gap: Spacing.two,
    ...PressRoom,
    paddingVertical: Spacing.two,
  },
  text: { flex: 1 },
  value: { maxWidth: "40%", marginLeft: Spacing.two, textAlign: "right" },
  dimmed: { opacity: 0.6 },
});
