import type { ReactNode } from "react";
import { StyleSheet, View } from "react-native";

import { useReturnedFocus } from "./browserPage";
import { useTheme } from "./useTheme";

/** The ground on which everything of a page stands. */
export function PageMain({ children }: { children: ReactNode }) {
  const { background } = useTheme();
  useReturnedFocus();
  return (
    <View role="main" style={[styles.page, { backgroundColor: background }]}>
      {children}
    </View>
  );
}

const styles = StyleSheet.create({ page: { flex: 1, alignItems: "center" } });
