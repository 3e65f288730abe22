import { StyleSheet, View } from "react-native";

import { arrowKeys } from "@/ui/arrowKeys";
import { Chip } from "@/ui/Chip";
import { Spacing } from "@/ui/theme";

interface ChipChoiceProps<Value extends string | null> {
  /** What is chosen, for screen readers. */
  label: string;
  options: { value: Value; label: string }[];
  value: Value;
  onChange: (value: Value) => void;
  disabled?: boolean;
}

/** Chips of which one is chosen. */
export function ChipChoice<Value extends string | null>(props: ChipChoiceProps<Value>) {
  return (
    <View role="radiogroup" aria-label={props.label} {...arrowKeys} style={styles.chips}>
      {props.options.map(({ value, label }) => (
        <Chip
          key={value}
          role="radio"
          label={label}
          isSelected={value === props.value}
          disabled={props.disabled}
          onPress={() => props.onChange(value)}
        />
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  chips: { flexDirection: "row", flexWrap: "wrap", gap: Spacing.two },
});
