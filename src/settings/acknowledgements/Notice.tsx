import type { ReactNode } from "react";
import { StyleSheet, View } from "react-native";

import { useColorScheme } from "@/ui/displayPreferences";
import { Outlines, Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { useTheme } from "@/ui/useTheme";

interface NoticeProps {
  /** Whose notice it is. */
  name: string;
  children: ReactNode;
}

export function Notice({ name, children }: NoticeProps) {
  return (
    <View style={[styles.notice, { borderBottomColor: Outlines[useColorScheme()] }]}>
      <ThemedText type="smallBold">{name}</ThemedText>
      {children}
    </View>
  );
}

/** The whole text of a licence. */
export function LicenseText({ children }: { children: string }) {
  const { backgroundElement } = useTheme();
  return (
    <View style={[styles.license, { backgroundColor: backgroundElement }]}>
      <ThemedText type="small" selectable>
        {children}
      </ThemedText>
    </View>
  );
}

const styles = StyleSheet.create({
  notice: { gap: Spacing.one, paddingVertical: Spacing.two, borderBottomWidth: 1 },
  license: { padding: Spacing.three, borderRadius: Spacing.two },
});
