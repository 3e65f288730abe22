import { StyleSheet } from "react-native";

import { Spacing } from "@/ui/theme";

/** For parts that stand beside each other where there is room for two, and else below each other. */
export const columns = StyleSheet.create({
  row: { flexDirection: "row", flexWrap: "wrap", gap: Spacing.four },
  half: { flexGrow: 1, flexShrink: 1, flexBasis: 320 },
});
