import type { ReactNode } from "react";
import { StyleSheet, View } from "react-native";

import { SectionHeading } from "@/ui/SectionHeading";
import { Spacing } from "@/ui/theme";

interface SettingsSectionProps {
  title: string;
  children: ReactNode;
}

export function SettingsSection({ title, children }: SettingsSectionProps) {
  return (
    <View style={styles.section}>
      <SectionHeading>{title}</SectionHeading>
      {children}
    </View>
  );
}

const styles = StyleSheet.create({ section: { gap: Spacing.one } });
