import type { ReactNode } from "react";
import { StyleSheet, View } from "react-native";

import { SettingsSection } from "@/settings/SettingsSection";
import { Spacing } from "@/ui/theme";

/** A part of the page whose things need room between them. */
export function ManageSection({ title, children }: { title: string; children: ReactNode }) {
  return (
    <SettingsSection title={title}>
      <View style={styles.content}>{children}</View>
    </SettingsSection>
  );
}

const styles = StyleSheet.create({ content: { gap: Spacing.three, paddingTop: Spacing.one } });
