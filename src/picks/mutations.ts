import { either, isCount, oneOf, orNull, recordOf } from "@/backend/checks";
import { isUuid } from "@/backend/readers";
import type { ClubVisibility } from "@/clubs/clubs";

import {
  type ClubPickCandidate,
  type ClubPickList,
  type ClubPickSettings,
  readReply,
} from "./replies";

export type Vote = 1 | -1;

/** Pressing the same vote again takes it back. */
export function getNextVote(current: Vote | null, pressed: Vote): Vote | null {
  return current === pressed ? null : pressed;
}

/** What a change that rests on the settings must tell, and whether its owner agreed to show more. */
type Guard = { expected_revision: number; confirmed_exposure: boolean };

interface Payloads {
  /** The id is made here, so that a repeat adds nothing. */
  create_list: { id: string; name: string; kind: ClubPickList["kind"] };
  /**
   * Changes what is given; the rest may have been changed by somebody else meanwhile. Guarded when it
   * switches on a list that the club's overview or its preview shows.
   */
  update_list: { list_id: string; name?: string; is_enabled?: boolean } & Partial<Guard>;
  delete_list: { list_id: string; confirmed: true };
  /** All books of the list, in their order. */
  set_items: { list_id: string; work_ids: string[] };
  set_featured: {
    mode: ClubPickSettings["featured_mode"];
    work_id: string | null;
    expected_revision: number;
  };
  nominate: { work_id: string };
  /** Null takes the vote back. */
  vote: { candidate_id: string; value: Vote | null };
  moderate: { candidate_id: string; status: ClubPickCandidate["status"]; reason: string };
  set_directory: { visibility: ClubVisibility; is_listed: boolean } & Guard;
  set_display: {
    show_featured: boolean;
    show_current: boolean;
    show_upcoming: boolean;
    show_picks: boolean;
    show_history: boolean;
    list_ids: string[];
    outsider_list_ids: string[];
    has_public_preview: boolean;
  } & Guard;
}

export type ClubPickChange = {
  [Action in keyof Payloads]: { p_action: Action; p_payload: Payloads[Action] };
}[keyof Payloads];

/** One change to what a club picks or shows. */
export type ClubPickMutation = ClubPickChange & { p_club_id: string };

/** What each refusal means to a reader. */
export const CLUB_PICK_ERROR_KEYS = {
  unavailable: "clubs.picks.errors.unavailable",
  membersOnly: "clubs.picks.errors.membersOnly",
  ownerOnly: "clubs.picks.errors.ownerOnly",
  staffOnly: "clubs.picks.errors.staffOnly",
  invalidInput: "clubs.picks.errors.invalidInput",
  curatedLimit: "clubs.picks.errors.curatedLimit",
  votedLimit: "clubs.picks.errors.votedLimit",
  duplicateName: "clubs.picks.errors.duplicateName",
  listUnavailable: "clubs.picks.errors.listUnavailable",
  disableVotedList: "clubs.picks.errors.disableVotedList",
  confirmDelete: "clubs.picks.errors.confirmDelete",
  curatedOnly: "clubs.picks.errors.curatedOnly",
  itemLimit: "clubs.picks.errors.itemLimit",
  duplicateBooks: "clubs.picks.errors.duplicateBooks",
  bookUnavailable: "clubs.picks.errors.bookUnavailable",
  currentBook: "clubs.bookAlreadyListed",
  votingDisabled: "clubs.picks.errors.votingDisabled",
  candidateModerated: "clubs.picks.errors.candidateModerated",
  retainedLimit: "clubs.picks.errors.retainedLimit",
  candidateLimit: "clubs.picks.errors.candidateLimit",
  nominationLimit: "clubs.picks.errors.nominationLimit",
  nominationRateLimited: "clubs.picks.errors.nominationRateLimited",
  rateLimited: "clubs.picks.errors.rateLimited",
  candidateUnavailable: "clubs.picks.errors.candidateUnavailable",
  placementLimit: "clubs.picks.errors.placementLimit",
  duplicateLists: "clubs.picks.errors.duplicateLists",
  confirmExposure: "clubs.picks.errors.confirmExposure",
  staleSettings: "clubs.picks.errors.staleSettings",
} as const;

export type PickErrorCode = keyof typeof CLUB_PICK_ERROR_KEYS;

const isMutationReply = either(
  recordOf({
    ok: oneOf(false),
    error_code: oneOf(...(Object.keys(CLUB_PICK_ERROR_KEYS) as PickErrorCode[])),
  }),
  recordOf({
    ok: oneOf(true),
    error_code: oneOf(null),
    list_id: orNull(isUuid),
    candidate_id: orNull(isUuid),
    revision: isCount,
  }),
);

export const parseClubPickMutation = (reply: unknown) => readReply(reply, isMutationReply);

const CONTROL_CHARACTER = /\p{Cc}/u;

export const LIST_NAME_LENGTH = 60;

export function isValidClubPickListName(name: string): boolean {
  const length = [...name].length;
  return (
    length <= LIST_NAME_LENGTH &&
    name.trim() !== "" &&
    !name.startsWith(" ") &&
    !name.endsWith(" ") &&
    !CONTROL_CHARACTER.test(name)
  );
}
