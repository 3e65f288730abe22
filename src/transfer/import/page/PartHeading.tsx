import { StyleSheet } from "react-native";

import { ThemedText } from "@/ui/ThemedText";

export function PartHeading({ children }: { children: string }) {
  return (
    <ThemedText role="heading" style={styles.heading}>
      {children}
    </ThemedText>
  );
}

const styles = StyleSheet.create({ heading: { fontWeight: 700 } });
