import type { ClubSettingsSnapshot } from "@/picks/clubPicks";
import type { ClubPickMutation } from "@/picks/mutations";
import type { ClubPickSettings } from "@/picks/replies";
import { isSame } from "@/ui/isSame";

import type { Club } from "../clubs";

/** The parts of a club's reading that its preview can show. */
export const CLUB_PREVIEW_SECTIONS = ["featured", "current", "upcoming", "history"] as const;

/** How readers come upon a club and join it. */
export type ClubDirectoryChoice = Pick<Club, "visibility" | "is_listed">;

/** What nonmembers see of the club's reading. */
export type ClubPreviewChoice = Pick<
  ClubPickSettings,
  "has_public_preview" | "sections" | "outsider_list_ids"
>;

/** A change to what nonmembers may do or see. */
export type ExposureMutation = Extract<
  ClubPickMutation,
  { p_action: "set_directory" | "set_display" }
>;

/** Whether more readers could find the club, or join it unasked. */
export function widensClubDirectoryAccess(
  saved: ClubDirectoryChoice,
  next: ClubDirectoryChoice,
): boolean {
  const becomesPublic = saved.visibility === "private" && next.visibility === "public";
  return becomesPublic || (next.is_listed && !saved.is_listed);
}

/** Whether the preview would show something that it doesn't show now. */
export function widensClubPreview(saved: ClubPreviewChoice, next: ClubPreviewChoice): boolean {
  if (!next.has_public_preview) return false;
  return (
    !saved.has_public_preview ||
    CLUB_PREVIEW_SECTIONS.some((section) => next.sections[section] && !saved.sections[section]) ||
    next.outsider_list_ids.some((id) => !saved.outsider_list_ids.includes(id))
  );
}

export function buildClubDirectoryMutation(
  { club_id: clubId, revision }: ClubPickSettings,
  { visibility, is_listed }: ClubDirectoryChoice,
): ExposureMutation {
  return {
    p_club_id: clubId,
    p_action: "set_directory",
    p_payload: {
      visibility,
      is_listed,
      expected_revision: revision,
      confirmed_exposure: false,
    },
  };
}

/** `next` are the settings as they were read, but for what the owner changes. */
export function buildClubDisplayMutation(next: ClubPickSettings): ExposureMutation {
  const { sections } = next;
  return {
    p_club_id: next.club_id,
    p_action: "set_display",
    p_payload: {
      show_featured: sections.featured,
      show_current: sections.current,
      show_upcoming: sections.upcoming,
      show_picks: sections.picks,
      show_history: sections.history,
      list_ids: next.overview_list_ids,
      outsider_list_ids: next.outsider_list_ids,
      has_public_preview: next.has_public_preview,
      expected_revision: next.revision,
      confirmed_exposure: false,
    },
  };
}

/** The same change, now that the owner has agreed to show more. */
export function withConsent<Mutation extends ExposureMutation>(mutation: Mutation): Mutation {
  return { ...mutation, p_payload: { ...mutation.p_payload, confirmed_exposure: true } };
}

/** Whether the club is as the change leaves it. */
export function isExposureSaved(
  { club, settings }: ClubSettingsSnapshot,
  { p_action: action, p_payload: wanted }: ExposureMutation,
): boolean {
  const { p_payload: saved } =
    action === "set_directory"
      ? buildClubDirectoryMutation(settings, club)
      : buildClubDisplayMutation(settings);
  const { expected_revision, confirmed_exposure } = wanted;
  return isSame({ ...saved, expected_revision, confirmed_exposure }, wanted);
}

/** "A, B, and C"; line by line on phones whose script engine can't say it. */
export function formatClubSettingsList(items: readonly string[], language: string): string {
  // The type says it is always there.
  const Formatter = Intl.ListFormat as typeof Intl.ListFormat | undefined;
  return Formatter ? new Formatter(language).format(items) : items.join("\n");
}
