import type { ClubPage } from "../clubPage";
import type { ClubState } from "../useClub";

/** What every part of the settings page gets. */
export interface ClubSettingsPartProps {
  clubId: string;
  club: ClubState;
  page: ClubPage;
}
