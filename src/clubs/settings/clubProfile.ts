import type { Club } from "../clubs";

/** What staff have typed; a field that they haven't touched shows what is saved. */
export interface TypedProfile {
  name?: string;
  description?: string;
}

/** What the typed texts would change of the club. Blanks around them don't count. */
export function getProfileChanges(
  club: Club,
  { name, description }: TypedProfile,
): Partial<Pick<Club, "name" | "description">> {
  const newName = name?.trim() ?? club.name;
  const newDescription = description === undefined ? club.description : description.trim() || null;
  return {
    ...(newName !== club.name && { name: newName }),
    ...(newDescription !== club.description && { description: newDescription }),
  };
}

export function isClubProfileDirty(club: Club, typed: TypedProfile): boolean {
  return Object.keys(getProfileChanges(club, typed)).length > 0;
}
