/*
 * Reads and changes a club's picks through backend calls. Reads go through `readPicks`, which
 * parses the reply and checks that it belongs to the club asked for. Changes go through
 * `mutateClubPicks`, which pairs the sending with a check that reads the club's state back, for
 * when the answer is lost. Refusals by the club are thrown as `PickRefusal`, apart from other
 * failures, so callers can tell them apart.
 */
import { allowLostAnswer, callRpc } from "@/backend/calls";
import i18n, { type TextKey } from "@/backend/i18n";
import { type Club, getClub } from "@/clubs/clubs";

import {
  CLUB_PICK_ERROR_KEYS,
  type ClubPickChange,
  type ClubPickMutation,
  parseClubPickMutation,
  type PickErrorCode,
} from "./mutations";
import {
  type ClubPickCandidate,
  type ClubPickCandidatePage,
  type ClubPickPreview,
  type ClubPickSettings,
  parseClubPickCandidates,
  parseClubPickMember,
  parseClubPickPreview,
} from "./replies";

const CANDIDATE_PAGE_SIZE = 20;

/** A reply about the club that was asked for, or one text for whatever went wrong. */
async function readPicks<Reply extends { club_id: string }>(
  clubId: string,
  call: Promise<unknown>,
  parse: (reply: unknown) => Reply,
  failure: TextKey,
): Promise<Reply> {
  // The `await` sits inside the `try`, so a failed call, an unreadable reply and a reply for
  // another club all end in the same text, with the original error kept as `cause`.
  try {
    const reply = parse(await call);
    if (reply.club_id !== clubId) throw new Error("Picks of another club");
    return reply;
  } catch (cause) {
    throw new Error(i18n.t(failure), { cause });
  }
}

/** For members only. */
export function getClubPickSettings(clubId: string): Promise<ClubPickSettings> {
  const call = callRpc("get_club_pick_lists", { p_club_id: clubId });
  return readPicks(clubId, call, parseClubPickMember, "clubs.settings.loadFailed");
}

/** What members have nominated, the best first, and at the end what staff have set aside. */
export function getClubPickCandidates(
  clubId: string,
  after: string | null,
): Promise<ClubPickCandidatePage> {
  // With a null `after`, the spread adds nothing, so `p_after` is left out of the request rather
  // than sent as null.
  const call = callRpc("get_club_pick_candidates", {
    p_club_id: clubId,
    p_limit: CANDIDATE_PAGE_SIZE,
    ...(after && { p_after: after }),
  });
  return readPicks(clubId, call, parseClubPickCandidates, "clubs.picks.candidatesFailed");
}

/** For everybody who is signed in, while the club shows a preview. */
export function getClubPickPreview(clubId: string): Promise<ClubPickPreview> {
  const call = callRpc("get_club_pick_preview", { p_club_id: clubId });
  return readPicks(clubId, call, parseClubPickPreview, "clubs.preview.loadFailed");
}

/** The club doesn't allow a change; trying it again helps nobody. */
export class PickRefusal extends Error {
  /**
   * The message is translated when the error is made; the code stays in `refusal` for callers that
   * need to branch on it.
   */
  constructor(readonly refusal: PickErrorCode) {
    super(i18n.t(CLUB_PICK_ERROR_KEYS[refusal]));
  }
}

export async function mutateClubPicks(mutation: ClubPickMutation): Promise<void> {
  await allowLostAnswer(
    () => sendMutation(mutation),
    () => isMade(mutation),
  );
}

async function sendMutation(mutation: ClubPickMutation): Promise<void> {
  const { error_code: refusal } = await callRpc("mutate_club_picks", mutation)
    .then(parseClubPickMutation)
    .catch((cause: unknown) => {
      throw new Error(i18n.t("clubs.picks.saveFailed"), { cause });
    });
  // Thrown after the `catch` above, which would otherwise turn the refusal into a general
  // `saveFailed` error.
  if (refusal) throw new PickRefusal(refusal);
}

/** Whether the club's lists are as the change would leave them. */
async function isMade({ p_club_id: clubId, ...change }: ClubPickMutation): Promise<boolean> {
  // Taken out together in one `const`, so that TypeScript narrows `wanted` whenever `action` is
  // tested.
  const { p_action: action, p_payload: wanted } = change;
  if (action === "vote" || action === "nominate" || action === "moderate") {
    const { items } = await getClubPickCandidates(clubId, null);
    return items.some((candidate) => isCandidateChanged(candidate, change));
  }

  const { lists, featured_mode: mode, featured_book: featured } = await getClubPickSettings(clubId);
  // Stays undefined for changes without a `list_id`, and for a list that no longer exists.
  const list = lists.find(({ id }) => "list_id" in wanted && id === wanted.list_id);
  switch (action) {
    case "create_list":
      return lists.some(
        ({ id, name, kind }) => id === wanted.id && name === wanted.name && kind === wanted.kind,
      );
    // A missing list is the wanted result here, whoever deleted it.
    case "delete_list":
      return !list;
    // A field that wasn't sent is compared with itself and so passes: a rename checks the name and
    // ignores `is_enabled`.
    case "update_list":
      return (
        list !== undefined &&
        list.name === (wanted.name ?? list.name) &&
        list.is_enabled === (wanted.is_enabled ?? list.is_enabled)
      );
    // Compares the ids as comma-joined text, so order counts: "a,b" isn't "b,a". A missing list
    // gives "undefined", which doesn't match even an empty selection.
    case "set_items":
      return `${list?.books.map((book) => book.work_id)}` === `${wanted.work_ids}`;
    // The book matters in manual mode only; in other modes the mode alone decides.
    case "set_featured":
      return mode === wanted.mode && (mode !== "manual" || featured?.work_id === wanted.work_id);
    // Directory and display changes aren't compared, so they count as not made.
    default:
      return false;
  }
}

function isCandidateChanged(
  { id, book, status, my_vote: vote }: ClubPickCandidate,
  { p_action: action, p_payload: wanted }: ClubPickChange,
): boolean {
  if (action === "nominate") return book?.work_id === wanted.work_id && status === "active";
  // A vote taken back matches too, since both sides are then null.
  if (action === "vote") return id === wanted.candidate_id && vote === wanted.value;
  return action === "moderate" && id === wanted.candidate_id && status === wanted.status;
}

/** Changes the books of a curated list as they are now: somebody else may be at it too. */
export async function changePickListBooks(
  clubId: string,
  listId: string,
  change: (workIds: string[]) => string[],
): Promise<void> {
  // Read afresh so that `change` works on the current ids, not on those a screen loaded earlier.
  const { lists } = await getClubPickSettings(clubId);
  const list = lists.find(({ id }) => id === listId);
  if (list?.kind !== "curated") throw new PickRefusal("listUnavailable");
  const workIds = change(list.books.map((book) => book.work_id));
  await mutateClubPicks({
    p_club_id: clubId,
    p_action: "set_items",
    p_payload: { list_id: listId, work_ids: workIds },
  });
}

/** One state of a club for its owner's settings, where a change between two reads is told. */
export interface ClubSettingsSnapshot {
  club: Club;
  settings: ClubPickSettings;
}

export async function getClubSettingsSnapshot(clubId: string): Promise<ClubSettingsSnapshot> {
  // The club is read between two reads of the settings, and the three must stay in sequence. Equal
  // revisions show that the settings didn't change around the club's read; 7 before and 8 after
  // throws, since `club` could belong to either state.
  const before = await getClubPickSettings(clubId);
  const club = await getClub(clubId);
  const settings = await getClubPickSettings(clubId);
  if (!club) throw new Error(i18n.t("clubs.settings.loadFailed"));
  if (before.revision !== settings.revision) {
    throw new Error(i18n.t("clubs.picks.errors.staleSettings"));
  }
  return { club, settings };
}
