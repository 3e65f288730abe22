import type { SharedReadSummary } from "./records";

/** What the chip on a book's page stands for, and where it leads. */
interface RaftChipChoice {
  kind: "invitation" | "joined";
  count: number;
  unreadCount: number;
  /** The only read, or null for the list of them all. */
  sharedReadId: string | null;
}

/** With whom the reader reads a book: friends by name, or else a club. */
interface ReadingCompanions {
  names: string[];
  moreCount: number;
  clubName: string | null;
}

const COMPANIONS_NAMED = 2;

export const isReading = (read: SharedReadSummary): boolean => read.hasJoined && !read.endedAt;

/** Invitations go first: they wait for an answer. */
export function pickRaftChip(reads: readonly SharedReadSummary[]): RaftChipChoice | null {
  const invitations = reads.filter((read) => read.isInvitation && !read.endedAt);
  const kind = invitations.length > 0 ? "invitation" : "joined";
  const chosen = kind === "invitation" ? invitations : reads.filter(isReading);
  const [first, ...others] = chosen;
  if (!first) return null;
  return {
    kind,
    count: chosen.length,
    unreadCount:
      kind === "invitation" ? 0 : chosen.reduce((sum, read) => sum + read.unreadCount, 0),
    sharedReadId: others.length === 0 ? first.id : null,
  };
}

export function getReadingCompanions(
  reads: readonly SharedReadSummary[],
  workId: string,
): ReadingCompanions | null {
  const current = reads.filter((read) => read.workId === workId && isReading(read));
  const rafts = current.filter((read) => !read.club);
  const names = [...new Set(rafts.flatMap((raft) => raft.readerNames))];
  if (names.length === 0) {
    const club = current.find((read) => read.club && read.memberCount > 1)?.club;
    return club ? { names: [], moreCount: 0, clubName: club.name } : null;
  }

  // Two rafts may share readers, so their numbers don't add up.
  const total = Math.max(names.length, ...rafts.map((raft) => raft.memberCount - 1));
  const named = names.slice(0, COMPANIONS_NAMED);
  return { names: named, moreCount: total - named.length, clubName: null };
}
