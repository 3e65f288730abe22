import type { ClubSettingsInput, ClubVisibility } from "./clubs";

export const CLUB_NAME_MAX_LENGTH = 60;
export const CLUB_DESCRIPTION_MAX_LENGTH = 1000;

/** What the reader has chosen so far for a club that they are about to found. */
export interface ClubDraft extends ClubSettingsInput {
  genres: readonly string[];
  /** A photo on this device. */
  photoUri: string | null;
  /** By hand, so that public or private no longer decides about them. */
  isExposureChosen: boolean;
}

/** What others see of a club unless its founder says otherwise. */
function getDefaultExposure(visibility: ClubVisibility) {
  const isPublic = visibility === "public";
  return { is_listed: isPublic, has_public_preview: isPublic };
}

export const NEW_CLUB: ClubDraft = {
  name: "",
  description: "",
  visibility: "private",
  ...getDefaultExposure("private"),
  genres: [],
  photoUri: null,
  isExposureChosen: false,
};

export function isClubNameValid(name: string): boolean {
  const { length } = name.trim();
  return length >= 3 && length <= CLUB_NAME_MAX_LENGTH;
}

export function chooseVisibility(
  { isExposureChosen }: ClubDraft,
  visibility: ClubVisibility,
): Partial<ClubDraft> {
  return { visibility, ...(isExposureChosen ? {} : getDefaultExposure(visibility)) };
}

/** Whether anything would be lost with the draft. */
export function isDraftBegun(draft: ClubDraft): boolean {
  return (
    draft.name.trim() !== "" ||
    draft.description.trim() !== "" ||
    draft.visibility !== "private" ||
    draft.isExposureChosen ||
    draft.genres.length > 0 ||
    draft.photoUri !== null
  );
}
