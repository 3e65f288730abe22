import { useState } from "react";

import { useTranslation } from "@/backend/i18n";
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
      const saved = await updateMySettings(change).catch(async (failure: unknown) => {
        // Only the answer may have been lost.
        const now = await getMySettings().catch(() => null);
        if (!now || !isMade(change, now)) throw failure;
        return now;
      });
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

function isMade(change: SettingsChange, settings: MySettings): boolean {
  const changed = Object.keys(change) as (keyof SettingsChange)[];
  return changed.every((setting) => change[setting] === settings[setting]);
}

/** The same once the settings are there. */
export type SettingsEditor = ReturnType<typeof useMySettings> & { settings: MySettings };
