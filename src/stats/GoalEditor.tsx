import { useState } from "react";

import { useTranslation } from "@/backend/i18n";
import { Button } from "@/ui/Button";
import { ButtonRow } from "@/ui/ButtonRow";
import { Card } from "@/ui/Card";
import { Chip } from "@/ui/Chip";
import { ErrorText } from "@/ui/ErrorText";
import { useAction } from "@/ui/hooks";
import { TextField } from "@/ui/TextField";

import { parseGoalInput } from "./goalPace";
import { READING_GOAL_MAX } from "./records";
import { clearReadingGoal, setReadingGoal } from "./stats";

export interface GoalSuggestion {
  value: number;
  label: string;
}

interface GoalEditorProps {
  year: number;
  /** The year's present goal. */
  goal: number | null;
  suggestions: readonly GoalSuggestion[];
  /** After the goal was saved or removed. The editor stays busy until this is done. */
  onSaved: () => Promise<void>;
  onCancel: () => void;
}

/** Sets, changes or removes the goal of one year. */
export function GoalEditor({ year, goal, suggestions, onSaved, onCancel }: GoalEditorProps) {
  const { t } = useTranslation();
  const [text, setText] = useState(goal ? String(goal) : "");
  const change = useAction(async (send: () => Promise<void>) => {
    await send();
    await onSaved();
  });

  const save = () =>
    change.run(async () => {
      const typed = parseGoalInput(text);
      if (typed === null) throw new Error(t("stats.goal.invalid", { max: READING_GOAL_MAX }));
      await setReadingGoal(year, typed);
    });
  function type(next: string) {
    setText(next);
    change.clearError();
  }

  return (
    <Card>
      <TextField
        label={t("stats.goal.inputLabel", { year })}
        value={text}
        onChangeText={type}
        onSubmitEditing={() => void save()}
        keyboardType="number-pad"
        maxLength={4}
        readOnly={change.isBusy}
        autoFocus
      />
      {suggestions.length > 0 && (
        <ButtonRow>
          {suggestions.map(({ value, label }) => (
            <Chip
              key={value}
              label={label}
              isSelected={text.trim() === String(value)}
              disabled={change.isBusy}
              onPress={() => type(String(value))}
            />
          ))}
        </ButtonRow>
      )}
      <ErrorText message={change.error} />
      <ButtonRow>
        <Button
          size="small"
          label={t("stats.goal.save")}
          loading={change.isBusy}
          onPress={() => void save()}
        />
        {Boolean(goal) && (
          <Button
            size="small"
            variant="secondary"
            label={t("stats.goal.remove")}
            disabled={change.isBusy}
            onPress={() => void change.run(() => clearReadingGoal(year))}
          />
        )}
        <Button
          size="small"
          variant="ghost"
          label={t("common.cancel")}
          disabled={change.isBusy}
          onPress={onCancel}
        />
      </ButtonRow>
    </Card>
  );
}
