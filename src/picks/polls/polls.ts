import { callRpc } from "@/backend/calls";
import type { ErrorTexts } from "@/backend/errors";
import i18n from "@/backend/i18n";
import { requestPushDelivery } from "@/backend/pushDelivery";
import { isRecord, listOf, nonEmptyText, toCount } from "@/backend/readers";

export interface ClubPollOption {
  id: string;
  workId: string;
  title: string;
  authors: string[];
  coverUrl: string | null;
  /** Null while the counts are withheld from this reader. */
  votes: number | null;
}

export interface ClubPoll {
  id: string;
  clubId: string;
  /** When it was to close. */
  closesAt: string;
  /** When staff closed it before that. */
  closedAt: string | null;
  isOpen: boolean;
  voterCount: number;
  memberCount: number;
  /** What the reader has voted for. */
  myOptionId: string | null;
  /** The winner, once it is in Up next. */
  addedClubBookId: string | null;
  options: ClubPollOption[];
}

export interface ClubPolls {
  open: ClubPoll | null;
  /** The last one that has closed. */
  recent: ClubPoll | null;
}

/** An open poll in which the reader hasn't voted. */
export interface PollReminder {
  pollId: string;
  clubId: string;
  clubName: string;
  closesAt: string;
}

const POLL_ERROR_KEYS = {
  poll_already_open: "clubs.polls.errors.alreadyOpen",
  poll_closed: "clubs.polls.errors.closed",
  poll_still_open: "clubs.polls.errors.stillOpen",
  poll_winner_added: "clubs.polls.errors.winnerAdded",
  poll_not_a_winner: "clubs.polls.errors.notAWinner",
  poll_needs_two_to_five_books: "clubs.polls.errors.bookCount",
  poll_bad_closing_time: "clubs.polls.errors.closingTime",
  poll_not_found: "clubs.polls.errors.unavailable",
  poll_not_closable: "clubs.polls.errors.unavailable",
  poll_unknown_option: "clubs.polls.errors.unavailable",
  poll_staff_only: "clubs.polls.errors.unavailable",
} satisfies ErrorTexts;

const LOAD_ERRORS = { ...POLL_ERROR_KEYS, otherwise: "clubs.polls.errors.loadFailed" } as const;
const SAVE_ERRORS = { ...POLL_ERROR_KEYS, otherwise: "clubs.polls.errors.saveFailed" } as const;

export async function getClubPolls(clubId: string): Promise<ClubPolls | null> {
  const args = { p_club_id: clubId };
  return parseClubPolls(await callRpc("get_club_polls", args, LOAD_ERRORS, "contained"));
}

/** Answers the new poll's id. */
export async function startClubPoll(
  clubId: string,
  workIds: readonly string[],
  closesAt: Date,
): Promise<string> {
  const args = { p_club_id: clubId, p_work_ids: workIds, p_closes_at: closesAt.toISOString() };
  const id = await callRpc("start_club_poll", args, SAVE_ERRORS, "contained");
  requestPushDelivery();
  return idFrom(id);
}

/** A vote that the reader has already given moves to this option. */
export async function voteInClubPoll(pollId: string, optionId: string): Promise<void> {
  const args = { p_poll_id: pollId, p_option_id: optionId };
  await callRpc("vote_in_club_poll", args, SAVE_ERRORS, "contained");
}

export async function closeClubPoll(pollId: string): Promise<void> {
  await callRpc("close_club_poll", { p_poll_id: pollId }, SAVE_ERRORS, "contained");
}

export async function deleteClubPoll(pollId: string): Promise<void> {
  await callRpc("delete_club_poll", { p_poll_id: pollId }, SAVE_ERRORS, "contained");
}

/** Puts a winning book into Up next; answers the id of the club's book. */
export async function addPollWinner(pollId: string, workId: string): Promise<string> {
  const args = { p_poll_id: pollId, p_work_id: workId };
  return idFrom(await callRpc("add_poll_winner", args, SAVE_ERRORS, "contained"));
}

export async function getMyPollReminders(): Promise<PollReminder[]> {
  // Nothing at all is answered as null.
  const rows = await callRpc("get_my_poll_reminders");
  return (rows ?? []).map((row) => ({
    pollId: row.poll_id,
    clubId: row.club_id,
    clubName: row.club_name,
    closesAt: row.closes_at,
  }));
}

function idFrom(reply: string | null): string {
  if (!reply) throw new Error(i18n.t("clubs.polls.errors.saveFailed"));
  return reply;
}

export function parseClubPolls(reply: unknown): ClubPolls | null {
  return isRecord(reply) ? { open: parsePoll(reply.open), recent: parsePoll(reply.recent) } : null;
}

function parsePoll(poll: unknown): ClubPoll | null {
  if (!isRecord(poll)) return null;
  const [id, clubId, closesAt] = [poll.id, poll.clubId, poll.closesAt].map(nonEmptyText);
  if (!id || !clubId || !closesAt) return null;
  return {
    id,
    clubId,
    closesAt,
    closedAt: nonEmptyText(poll.closedAt),
    isOpen: poll.isOpen === true,
    voterCount: toCount(poll.voterCount),
    memberCount: toCount(poll.memberCount),
    myOptionId: nonEmptyText(poll.myOptionId),
    addedClubBookId: nonEmptyText(poll.addedClubBookId),
    options: listOf(poll.options, parseOption),
  };
}

function parseOption(option: unknown): ClubPollOption | null {
  if (!isRecord(option)) return null;
  const [id, workId, title] = [option.id, option.workId, option.title].map(nonEmptyText);
  if (!id || !workId || !title) return null;
  return {
    id,
    workId,
    title,
    authors: listOf(option.authors, (author) => (typeof author === "string" ? author : null)),
    coverUrl: nonEmptyText(option.coverUrl),
    // No number is another thing than none.
    votes: typeof option.votes === "number" ? toCount(option.votes) : null,
  };
}
