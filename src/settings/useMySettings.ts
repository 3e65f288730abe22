import { useState } from "react";
import { useTranslation } from "react-i18next";

import { getMySettings, type MySettings, updateMySettings } from "@/people/mySettings";
import { useAction, useLoad } from "@/ui/hooks";

type SettingsChange = Parameters<typeof updateMySettings>[0];

/** The reader's settings with one change at a time; what is pressed meanwhile has no effect. */
export function useMySettings() {
  const { t } = useTranslation();
  const [lastChange, setLastChange] = useState<SettingsChange>({});
  const stored = useLoad(getMySettings, [], { fallback: t("settings.loadFailed") });
  const save = useAction(
    async (change: SettingsChange) => {
      setLastChange(change);
      const saved = await updateMySettings(change);
      stored.update(() => saved);
    },
    { fallback: t("settings.saveFailed") },
  );

  return {
    // A switch moves at once, and springs back when that couldn't be saved.
    settings: stored.data && save.isBusy ? { ...stored.data, ...lastChange } : stored.data,
    loadError: stored.error,
    reload: stored.reload,
    /** Answers whether the change was saved. */
    change: save.run,
    isSaving: save.isBusy,
    /** How the saving of this one setting goes or went. */
    getSave: (setting: keyof MySettings) => ({
      isBusy: save.isBusy && setting in lastChange,
      error: setting in lastChange ? save.error : null,
      clearError: save.clearError,
    }),
  };
}

/** The same once the settings are there. */
export type SettingsEditor = ReturnType<typeof useMySettings> & { settings: MySettings };
