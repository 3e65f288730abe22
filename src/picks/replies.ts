import {
  anyNumberOf,
  type Check,
  type Checked,
  countUpTo,
  either,
  isCount,
  isFlag,
  isText,
  isWhole,
  listOfUpTo,
  oneOf,
  orNull,
  recordOf,
  where,
} from "@/backend/checks";
import { isUuid } from "@/backend/readers";

import { CLUB_PICK_LIMITS } from "./limits";

const BOOK = {
  work_id: isUuid,
  title: isText,
  authors: anyNumberOf(isText),
  cover_url: orNull(isText),
};
const isBook = recordOf(BOOK);
export type ClubPickBook = Checked<typeof isBook>;

const VOTES = {
  upvotes: isCount,
  downvotes: isCount,
  score: isWhole,
  my_vote: orNull(oneOf(1, -1)),
  is_my_vote_counted: isFlag,
};

interface Votes {
  upvotes: number;
  downvotes: number;
  score: number;
  my_vote: 1 | -1 | null;
  is_my_vote_counted: boolean;
}

function hasSoundVotes(votes: Votes): boolean {
  const { upvotes, downvotes, score, my_vote: mine, is_my_vote_counted: isCounted } = votes;
  const sameVotes = { "1": upvotes, "-1": downvotes, null: 0 }[`${mine}`];
  return score === upvotes - downvotes && (!isCounted || sameVotes > 0);
}

const isRankedBook = where(recordOf({ ...BOOK, candidate_id: isUuid, ...VOTES }), hasSoundVotes);
export type RankedPickBook = Checked<typeof isRankedBook>;

function pickListOf(bookLimit: number) {
  const LIST = { id: isUuid, name: isText, is_enabled: isFlag };
  return either(
    recordOf({ ...LIST, kind: oneOf("curated"), books: listOfUpTo(bookLimit, isBook) }),
    recordOf({ ...LIST, kind: oneOf("voted"), books: listOfUpTo(bookLimit, isRankedBook) }),
  );
}
const isList = pickListOf(CLUB_PICK_LIMITS.booksPerList);
/** Staff choose the books of a curated list; members vote for those of a voted one. */
export type ClubPickList = Checked<typeof isList>;

const SECTIONS = { featured: isFlag, current: isFlag, upcoming: isFlag, history: isFlag };

const isPlacement = where(
  listOfUpTo(CLUB_PICK_LIMITS.overviewLists, isUuid),
  (ids) => new Set(ids).size === ids.length,
);

const isMemberReply = recordOf({
  club_id: isUuid,
  /** Rises with each change of these settings; a guarded change names the one that it rests on. */
  revision: isCount,
  my_role: oneOf("owner", "moderator", "member"),
  sections: recordOf({ ...SECTIONS, picks: isFlag }),
  featured_mode: oneOf("none", "manual", "member_pick"),
  featured_book: orNull(isBook),
  has_public_preview: isFlag,
  overview_list_ids: isPlacement,
  outsider_list_ids: isPlacement,
  /** Disabled ones too. */
  lists: listOfUpTo(CLUB_PICK_LIMITS.curatedLists + CLUB_PICK_LIMITS.votedLists, isList),
  overview_lists: listOfUpTo(
    CLUB_PICK_LIMITS.overviewLists,
    pickListOf(CLUB_PICK_LIMITS.overviewBooks),
  ),
});
/** A club's picks, and what the club shows, as members read them. */
export type ClubPickSettings = Checked<typeof isMemberReply>;

const isCandidate = where(
  recordOf({
    id: isUuid,
    book: orNull(isBook),
    status: oneOf("active", "hidden", "retired"),
    moderation_reason: orNull(isText),
    is_my_nomination: isFlag,
    ...VOTES,
  }),
  hasSoundVotes,
);
/** A book that a member has nominated; staff may have set it aside. */
export type ClubPickCandidate = Checked<typeof isCandidate>;

const isCandidatePage = where(
  recordOf({
    club_id: isUuid,
    items: listOfUpTo(CLUB_PICK_LIMITS.activeCandidates, isCandidate),
    next_cursor: orNull(isUuid),
    has_more: isFlag,
    active_count: countUpTo(CLUB_PICK_LIMITS.activeCandidates),
    retained_count: countUpTo(CLUB_PICK_LIMITS.retainedCandidates),
    my_active_count: countUpTo(CLUB_PICK_LIMITS.activeNominations),
  }),
  ({ items, next_cursor: cursor, has_more: hasMore }) =>
    items.length > 0 ? cursor === items.at(-1)?.id : !hasMore,
);
export type ClubPickCandidatePage = Checked<typeof isCandidatePage>;

const SECTION_OF = { current: "current", upcoming: "upcoming", finished: "history" } as const;

const isPreview = where(
  recordOf({
    club_id: isUuid,
    sections: recordOf(SECTIONS),
    featured_book: orNull(isBook),
    reading: listOfUpTo(
      50,
      recordOf({ book: isBook, status: oneOf("current", "upcoming", "finished") }),
    ),
    lists: listOfUpTo(
      CLUB_PICK_LIMITS.overviewLists,
      recordOf({
        id: isUuid,
        name: isText,
        kind: oneOf("curated", "voted"),
        books: listOfUpTo(CLUB_PICK_LIMITS.booksPerList, isBook),
      }),
    ),
  }),
  ({ sections, featured_book: featured, reading }) =>
    (sections.featured || !featured) && reading.every(({ status }) => sections[SECTION_OF[status]]),
);
/** What nonmembers may see of a club's picks and reading. */
export type ClubPickPreview = Checked<typeof isPreview>;

export function readReply<Reply>(reply: unknown, check: Check<Reply>): Reply {
  if (!check(reply)) throw new Error("Invalid club picks response");
  return reply;
}

export const parseClubPickMember = (reply: unknown) => readReply(reply, isMemberReply);
export const parseClubPickCandidates = (reply: unknown) => readReply(reply, isCandidatePage);
export const parseClubPickPreview = (reply: unknown) => readReply(reply, isPreview);
