import { StyleSheet, View } from "react-native";

import type { IconComponent } from "./Button";
import { Chip } from "./Chip";
import { Spacing } from "./theme";
import { ThemedText } from "./ThemedText";

interface ChipChoiceProps<Value extends string | number | null> {
  /** What is chosen. */
  label: string;
  /** How it is written above the chips. Without it, only a screen reader says it. */
  labelType?: "small" | "smallBold";
  helperText?: string;
  options: readonly Value[];
  nameOf: (option: Value) => string;
  iconOf?: (option: Value) => IconComponent;
  value: NoInfer<Value> | null;
  /** Gets another option than the chosen one. */
  onChange: (option: Value) => void;
  /** Given where the chosen one can be taken back. */
  onClear?: () => void;
  disabled?: boolean;
}

/** Chips of which one is chosen. */
export function ChipChoice<Value extends string | number | null>({
  label,
  labelType,
  helperText,
  options,
  nameOf,
  iconOf,
  value,
  onChange,
  onClear,
  disabled,
}: ChipChoiceProps<Value>) {
  return (
    <View style={styles.choice}>
      {labelType && (
        <ThemedText type={labelType} role={labelType === "smallBold" ? "heading" : undefined}>
          {label}
        </ThemedText>
      )}
      <View role="radiogroup" aria-label={label} style={styles.chips}>
        {options.map((option) => (
          <Chip
            key={option}
            role="radio"
            label={nameOf(option)}
            icon={iconOf?.(option)}
            isSelected={option === value}
            disabled={disabled}
            onPress={() => (option === value ? onClear?.() : onChange(option))}
          />
        ))}
      </View>
      {helperText && (
        <ThemedText type="small" themeColor="textSecondary" aria-live="polite">
          {helperText}
        </ThemedText>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  choice: { gap: Spacing.two },
  chips: { flexDirection: "row", flexWrap: "wrap", gap: Spacing.two },
});
