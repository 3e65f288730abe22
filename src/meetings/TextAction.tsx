import { Pressable, StyleSheet, View } from "react-native";

import type { IconComponent } from "@/ui/Button";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { useTheme } from "@/ui/useTheme";

interface TextActionProps {
  label: string;
  onPress: () => void;
  icon?: IconComponent;
  /** For what leads out of the app. */
  isLink?: boolean;
  hint?: string;
}

/** One of several small things that can be done with a meeting. */
export function TextAction({ label, onPress, icon: Icon, isLink = false, hint }: TextActionProps) {
  const palette = useTheme();
  const color = isLink ? "accent" : "textSecondary";
  return (
    <Pressable
      role={isLink ? "link" : "button"}
      accessibilityHint={hint}
      hitSlop={Spacing.two}
      onPress={onPress}
      style={({ pressed }) => [styles.action, pressed && styles.pressed]}
    >
      {Icon && (
        <View aria-hidden>
          <Icon size={18} color={palette[color]} />
        </View>
      )}
      <ThemedText type="smallBold" themeColor={color}>
        {label}
      </ThemedText>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  action: { minHeight: 36, flexDirection: "row", alignItems: "center", gap: Spacing.two },
  pressed: { opacity: 0.6 },
});
