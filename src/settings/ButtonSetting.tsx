import type { ReactNode } from "react";
import { StyleSheet, View } from "react-native";

import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";

interface ButtonSettingProps {
  label: string;
  button: ReactNode;
  /** What the button does, and how that went. */
  children: ReactNode;
}

/** Something that is done once, with a button at its side. */
export function ButtonSetting({ label, button, children }: ButtonSettingProps) {
  return (
    <View style={styles.row}>
      <View style={styles.text}>
        <ThemedText>{label}</ThemedText>
        {children}
      </View>
      {button}
    </View>
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: "row",
    alignItems: "center",
    gap: Spacing.three,
    paddingVertical: Spacing.two,
  },
  text: { flex: 1 },
});
