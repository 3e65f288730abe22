import { useState } from "react";

import { ActionMenu } from "@/ui/ActionMenu";

import { SettingRow } from "./SettingRow";

interface ChoiceSettingProps<Value extends string> {
  label: string;
  help?: string | null;
  /** Undefined until it is known. */
  value: Value | undefined;
  choices: readonly { value: Value; label: string; description?: string }[];
  /** The menu closes, unless the answer is that the choice couldn't be saved. */
  onChoose: (value: Value) => void | Promise<boolean>;
  /** Given when a choice has to be saved first. */
  save?: { isBusy: boolean; error: string | null; clearError: () => void };
  disabled?: boolean;
}

/** One of a few values, chosen from a menu. */
export function ChoiceSetting<Value extends string>({
  label,
  help,
  value,
  choices,
  onChoose,
  save,
  disabled,
}: ChoiceSettingProps<Value>) {
  const [isOpen, setIsOpen] = useState(false);

  async function choose(choice: Value) {
    if ((await onChoose(choice)) !== false) setIsOpen(false);
  }
  function close() {
    if (save?.isBusy) return;
    save?.clearError();
    setIsOpen(false);
  }

  return (
    <>
      <SettingRow
        label={label}
        help={help}
        value={choices.find((choice) => choice.value === value)?.label}
        disabled={disabled}
        onPress={() => setIsOpen(true)}
      />
      <ActionMenu
        title={label}
        visible={isOpen}
        onClose={close}
        isBusy={save?.isBusy}
        error={save?.error}
        actions={choices.map((choice) => ({
          label: choice.label,
          description: choice.description,
          isSelected: choice.value === value,
          onPress: () => void choose(choice.value),
        }))}
      />
    </>
  );
}
