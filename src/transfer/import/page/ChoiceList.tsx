/*
 * Draws a labelled radio group with an optional help text below it. The selection belongs to the
 * parent: a press reports the choice's value through onChange, and the mark moves once the parent
 * passes that value back.
 */
import { View } from "react-native";

import { ChoiceRow } from "@/ui/ChoiceRow";
import { ThemedText } from "@/ui/ThemedText";

/**
 * Value ties the choices, the current value and onChange to the same set of strings, so a caller
 * gets its own union back without a cast.
 */
interface ChoiceListProps<Value extends string> {
  label: string;
  help?: string;
  /**
   * Each value also serves as the row's key, so it must be unique within the list.
   */
  choices: readonly { value: Value; label: string; help?: string }[];
  value: Value;
  onChange: (value: Value) => void;
  disabled?: boolean;
}

/** Asks for one of a few answers, all of them in view. */
export function ChoiceList<Value extends string>({
  label,
  help,
  choices,
  value,
  onChange,
  disabled,
}: ChoiceListProps<Value>) {
  return (
    <View>
      <ThemedText type="smallBold">{label}</ThemedText>
      <View role="radiogroup" aria-label={label}>
        {choices.map((choice, index) => (
          <ChoiceRow
            key={choice.value}
            label={choice.label}
            help={choice.help}
            isFirst={index === 0}
            isSelected={choice.value === value}
            disabled={disabled}
            onPress={() => onChange(choice.value)}
          />
        ))}
      </View>
      {help && (
        <ThemedText type="small" themeColor="textSecondary">
          {help}
        </ThemedText>
      )}
    </View>
  );
}
