import { Pressable, StyleSheet, View } from "react-native";

import { useTextRoom } from "./displayPreferences";
import { useIsOnRaisedSurface } from "./raisedSurface";
import { Spacing } from "./theme";
import { ThemedText } from "./ThemedText";
import { useTheme } from "./useTheme";

export interface ViewTabOption<Value extends string> {
  value: Value;
  label: string;
  testID?: string;
}

interface ViewTabsProps<Value extends string> {
  value: Value;
  options: readonly ViewTabOption<Value>[];
  onChange: (value: Value) => void;
}

/** Switches between the views of one page. */
export function ViewTabs<Value extends string>({ value, options, onChange }: ViewTabsProps<Value>) {
  const palette = useTheme();
  const isOnRaisedSurface = useIsOnRaisedSurface();
  const isCrowded = options.length > (useTextRoom() > 1 ? 2 : 3);

  return (
    <View
      role="tablist"
      style={[
        styles.tabs,
        { backgroundColor: isOnRaisedSurface ? palette.background : palette.backgroundElement },
      ]}
    >
      {options.map((option) => {
        const isSelected = option.value === value;
        return (
          <Pressable
            key={option.value}
            role="tab"
            aria-selected={isSelected}
            testID={option.testID}
            onPress={() => onChange(option.value)}
            style={({ pressed }) => [
              styles.tab,
              isCrowded && styles.ownWidth,
              isSelected && { backgroundColor: palette.backgroundSelected },
              pressed && styles.pressed,
            ]}
          >
            <ThemedText
              type="smallBold"
              themeColor={isSelected ? "text" : "textSecondary"}
              style={styles.label}
            >
              {option.label}
            </ThemedText>
          </Pressable>
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  tabs: {
    flexDirection: "row",
    flexWrap: "wrap",
    padding: Spacing.one,
    gap: Spacing.one,
    borderRadius: Spacing.three,
  },
  tab: {
    flex: 1,
    minHeight: 44,
    justifyContent: "center",
    paddingVertical: Spacing.two,
    // Little, so that a long word stays whole on a narrow screen.
    paddingHorizontal: Spacing.half,
    borderRadius: Spacing.three - Spacing.one,
  },
  // So many don't fit on a narrow screen with the same width for each.
  ownWidth: { flexBasis: "auto", paddingHorizontal: Spacing.one },
  pressed: { opacity: 0.6 },
  label: { textAlign: "center" },
});
