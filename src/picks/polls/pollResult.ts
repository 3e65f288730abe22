import type { TFunction } from "i18next";

import type { ClubBook } from "@/clubs/clubs";

import { getPollWinners } from "./pollRules";
import type { ClubPoll } from "./polls";

/** What became of a closed poll, and what staff have to do yet. */
export function describePollResult(
  poll: Pick<ClubPoll, "addedClubBookId" | "voterCount" | "options">,
  isStaff: boolean,
  books: readonly Pick<ClubBook, "id" | "work_id">[],
  t: TFunction,
): string {
  if (poll.addedClubBookId) {
    const addedWorkId = books.find(({ id }) => id === poll.addedClubBookId)?.work_id;
    const added = poll.options.find(({ workId }) => workId === addedWorkId);
    return added ? t("clubs.polls.addedNamed", { title: added.title }) : t("clubs.polls.added");
  }
  if (poll.voterCount === 0) return t(isStaff ? "clubs.polls.noVotesStaff" : "clubs.polls.noVotes");

  const [winner, ...others] = getPollWinners(poll);
  if (others.length > 0) return t(isStaff ? "clubs.polls.tieStaff" : "clubs.polls.tie");
  return t("clubs.polls.winner", { title: winner?.title ?? "" });
}
