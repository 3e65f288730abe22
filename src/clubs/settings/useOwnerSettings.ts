import { useState } from "react";

import { allowLostAnswer } from "@/backend/calls";
import { useTranslation } from "@/backend/i18n";
import { getClubSettingsSnapshot, mutateClubPicks } from "@/picks/clubPicks";
import { useLoad } from "@/ui/hooks";

import { type ExposureMutation, isExposureSaved, withConsent } from "./exposure";
import type { ClubChanges } from "./useClubChanges";

/** What the owner has to agree to before nonmembers can do or see more. */
export interface ExposureQuestion {
  message: string;
  agreeLabel: string;
}

export type OwnerSettingsEditor = ReturnType<typeof useOwnerSettings>;

/** What only the owner decides. One change at a time is asked about or saved. */
export function useOwnerSettings(club: ClubChanges, clubId: string) {
  const { t } = useTranslation();
  const { data, error, isLoading, reload } = useLoad(
    () => getClubSettingsSnapshot(clubId),
    [clubId],
    { on: "focus" },
  );
  const [isSaved, setIsSaved] = useState(false);
  /** The change with all its values as they were when its question was asked. */
  const [waiting, setWaiting] = useState<
    (ExposureQuestion & { control: string; mutation: ExposureMutation }) | null
  >(null);
  const isLocked = club.isBusy || isLoading || error !== null || waiting !== null;

  async function send(control: string, mutation: ExposureMutation) {
    await club.change(
      control,
      async () => {
        setIsSaved(false);
        try {
          await allowLostAnswer(
            () => mutateClubPicks(mutation),
            async () => isExposureSaved(await getClubSettingsSnapshot(clubId), mutation),
          );
          setIsSaved(true);
        } finally {
          await reload();
        }
      },
      false,
    );
  }

  return {
    snapshot: data,
    isLoading,
    error: error && isSaved ? t("clubs.savedRefreshFailed") : error,
    reload,
    isLocked,
    isSaving: club.isSaving,
    errorOf: club.errorOf,
    waiting,
    /** Saves a change at once, or asks first. */
    change(control: string, mutation: ExposureMutation, question: ExposureQuestion | null) {
      if (isLocked) return;
      if (question) setWaiting({ ...question, control, mutation });
      else void send(control, mutation);
    },
    agree() {
      if (!waiting) return;
      setWaiting(null);
      void send(waiting.control, withConsent(waiting.mutation));
    },
    cancel: () => setWaiting(null),
  };
}
