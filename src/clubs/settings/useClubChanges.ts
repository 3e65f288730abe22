import { useState } from "react";

import type { ClubPage } from "../clubPage";
import type { Club } from "../clubs";
import { useClub } from "../useClub";

/** A club for a page with many controls that change it. */
export type ClubChanges = ReturnType<typeof useClubChanges>;

/** What every part of the settings page gets. */
export interface ClubSettingsPartProps {
  club: ClubChanges;
  page: ClubPage & { club: Club };
}

/** `useClub`, where each control shows what becomes of the change that was made with it. */
export function useClubChanges(clubId: string) {
  const club = useClub(clubId);
  const { data, run, isBusy, runError, savedError } = club;
  const [changedBy, setChangedBy] = useState<string | null>(null);
  // Read anew on each return, the page stays as it was meanwhile, with all that was typed.
  const [lastData, setLastData] = useState(data);
  if (data !== undefined && data !== lastData) setLastData(data);

  return {
    ...club,
    data: data === undefined ? lastData : data,
    /** Changes the club from the control of this name, unless something else is being saved. */
    change(control: string, act: () => Promise<unknown>, isRefreshing?: boolean) {
      return run(() => {
        setChangedBy(control);
        return act();
      }, isRefreshing);
    },
    isSaving: (control: string) => isBusy && changedBy === control,
    /** Also when the page couldn't be read again: its top, which says so too, may be out of sight. */
    errorOf: (control: string) => (changedBy === control ? (runError ?? savedError) : null),
    forgetError: () => setChangedBy(null),
  };
}
