import Check from "lucide-react-native/icons/check";
import { StyleSheet, View } from "react-native";

import { useTheme } from "./useTheme";

/** Shows whether something is among those picked; its row says it to a screen reader. */
export function PickMark({ isPicked }: { isPicked: boolean }) {
  const { accent, background, textSecondary } = useTheme();
  return (
    <View
      aria-hidden
      style={[
        styles.mark,
        isPicked
          ? { backgroundColor: accent, borderColor: accent }
          : { borderColor: textSecondary },
      ]}
    >
      {isPicked && <Check size={16} strokeWidth={3} color={background} />}
    </View>
  );
}

const styles = StyleSheet.create({
  mark: {
    width: 24,
    height: 24,
    borderRadius: 12,
    borderWidth: 1.5,
    justifyContent: "center",
    alignItems: "center",
  },
});
