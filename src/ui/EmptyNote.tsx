import type { ReactNode } from "react";
import { StyleSheet, View } from "react-native";

import { useStore } from "@/backend/store";
import { rereads } from "@/backend/writes";

import { LoadingIndicator } from "./LoadingIndicator";
import { Spacing } from "./theme";
import { ThemedText } from "./ThemedText";
import { useDimmed } from "./useDimmed";

/** Says that there is nothing here, or not yet. */
export function EmptyNote({ children }: { children: ReactNode }) {
  return (
    <Emptiness>
      <ThemedText themeColor="textSecondary" style={styles.note}>
        {children}
      </ThemedText>
    </Emptiness>
  );
}

/** For all that claims that there is nothing. What is being read again after a change claims nothing. */
export function Emptiness({ children }: { children: ReactNode }) {
  const isOutdated = useDimmed(useStore(rereads) > 0, 500);
  return (
    <View>
      <View aria-hidden={isOutdated} style={isOutdated && styles.hidden}>
        {children}
      </View>
      {isOutdated && <LoadingIndicator style={StyleSheet.absoluteFill} />}
    </View>
  );
}

const styles = StyleSheet.create({
  note: { textAlign: "center", paddingVertical: Spacing.five },
  hidden: { opacity: 0, pointerEvents: "none" },
});
