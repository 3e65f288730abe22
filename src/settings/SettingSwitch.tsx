import { ErrorText } from "@/ui/ErrorText";
import { SwitchRow } from "@/ui/SwitchRow";

import type { SettingsEditor } from "./useMySettings";

interface SettingSwitchProps {
  setting: "allowFollowers" | "showFriendActivity" | "showClubActivity" | "showTrendingBooks";
  label: string;
  editor: SettingsEditor;
  disabled: boolean;
}

/** A switch whose change is saved with the reader's account. */
export function SettingSwitch({ setting, label, editor, disabled }: SettingSwitchProps) {
  const save = editor.getSave(setting);
  return (
    <>
      <SwitchRow
        label={label}
        isOn={editor.settings[setting]}
        isBusy={save.isBusy}
        disabled={disabled}
        onChange={(isOn) => void editor.change({ [setting]: isOn })}
      />
      <ErrorText message={save.error} />
    </>
  );
}
