import type { TFunction } from "i18next";

import type { ClubBook } from "@/clubs/clubs";

import { getPollWinners } from "./pollRules";
import type { ClubPoll } from "./polls";

/** What became of a closed poll, and what staff have to do yet. */
export function describePollResult(
  poll: Pick<ClubPoll, "addedClubBookId" | "voterCount" | "options">,
  isStaff: boolean,
  books: readonly Pick<ClubBook, "id" | "work_id" | "status">[],
  t: TFunction,
): string {
  if (poll.addedClubBookId) {
    const book = books.find(({ id }) => id === poll.addedClubBookId);
    const added = poll.options.find(({ workId }) => workId === book?.work_id);
    if (!added) return t("clubs.polls.added");
    // By now the club may read it, or have read it.
    const isWaiting = book?.status === "upcoming";
    return t(isWaiting ? "clubs.polls.addedNamed" : "clubs.polls.winner", { title: added.title });
  }
  if (poll.voterCount === 0) return t(isStaff ? "clubs.polls.noVotesStaff" : "clubs.polls.noVotes");

  const [winner, ...others] = getPollWinners(poll);
  if (others.length > 0) return t(isStaff ? "clubs.polls.tieStaff" : "clubs.polls.tie");
  return t("clubs.polls.winner", { title: winner?.title ?? "" });
}
