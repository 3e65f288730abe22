import { Pressable, StyleSheet, View } from "react-native";

import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";

interface SectionHeaderProps {
  title: string;
  /** At the end of the line. */
  action?: { label: string; accessibilityLabel: string; onPress: () => void };
}

export function SectionHeader({ title, action }: SectionHeaderProps) {
  return (
    <View style={styles.header}>
      <ThemedText type="smallBold" role="heading" numberOfLines={1} style={styles.title}>
        {title}
      </ThemedText>
      {action && (
        <Pressable
          role="button"
          aria-label={action.accessibilityLabel}
          onPress={action.onPress}
          style={({ pressed }) => [styles.action, pressed && styles.pressed]}
        >
          <ThemedText type="smallBold" themeColor="accent">
            {action.label}
          </ThemedText>
        </Pressable>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  header: { flexDirection: "row", alignItems: "center", gap: Spacing.three },
  title: { flex: 1 },
  action: { minHeight: 44, justifyContent: "center" },
  pressed: { opacity: 0.7 },
});
