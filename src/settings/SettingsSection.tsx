import type { ReactNode } from "react";
import { StyleSheet, View } from "react-native";

import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";

interface SettingsSectionProps {
  title: string;
  children: ReactNode;
}

export function SettingsSection({ title, children }: SettingsSectionProps) {
  return (
    <View style={styles.section}>
      <ThemedText type="smallBold" themeColor="accent" role="heading">
        {title}
      </ThemedText>
      {children}
    </View>
  );
}

const styles = StyleSheet.create({ section: { gap: Spacing.one } });
