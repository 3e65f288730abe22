import type { ReactNode } from "react";
import { StyleSheet, View } from "react-native";

import { RaisedSurfaceContext } from "@/ui/raisedSurface";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { useTheme } from "@/ui/useTheme";

interface ManageSectionProps {
  title: string;
  /** What is done here can't be taken back. */
  isDanger?: boolean;
  children: ReactNode;
}

/** A part of the settings page, on a card. */
export function ManageSection({ title, isDanger = false, children }: ManageSectionProps) {
  const { backgroundElement } = useTheme();
  return (
    <View style={styles.section}>
      <ThemedText
        type="smallBold"
        themeColor={isDanger ? "danger" : "accent"}
        role="heading"
        aria-level={2}
      >
        {title}
      </ThemedText>
      <RaisedSurfaceContext value>
        <View style={[styles.card, { backgroundColor: backgroundElement }]}>{children}</View>
      </RaisedSurfaceContext>
    </View>
  );
}

export function ManageDivider() {
  const { border } = useTheme();
  return <View style={[styles.divider, { backgroundColor: border }]} />;
}

const styles = StyleSheet.create({
  section: { gap: Spacing.two },
  card: { padding: Spacing.three, borderRadius: Spacing.three, gap: Spacing.three },
  divider: { height: StyleSheet.hairlineWidth },
});
