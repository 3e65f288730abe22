import { StyleSheet, View } from "react-native";

import { ButtonRow } from "@/ui/ButtonRow";
import { Chip } from "@/ui/Chip";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";

export interface ChoiceProps<Id> {
  value: Id;
  onChange: (id: Id) => void;
  disabled: boolean;
}

interface MeetingChoiceProps<Id> extends ChoiceProps<Id> {
  label: string;
  choices: { id: Id; label: string }[];
  helperText?: string;
}

/** One of several, each on a chip. */
export function MeetingChoice<Id extends string | null>({
  label,
  choices,
  helperText,
  value,
  onChange,
  disabled,
}: MeetingChoiceProps<Id>) {
  return (
    <View style={styles.choice}>
      <View role="radiogroup" aria-label={label} style={styles.choice}>
        <ThemedText type="small">{label}</ThemedText>
        <ButtonRow>
          {choices.map((choice) => (
            <Chip
              key={choice.id}
              role="radio"
              label={choice.label}
              isSelected={choice.id === value}
              onPress={() => {
                if (choice.id !== value) onChange(choice.id);
              }}
              disabled={disabled}
            />
          ))}
        </ButtonRow>
      </View>
      {helperText && (
        <ThemedText type="small" themeColor="textSecondary">
          {helperText}
        </ThemedText>
      )}
    </View>
  );
}

const styles = StyleSheet.create({ choice: { gap: Spacing.two } });
