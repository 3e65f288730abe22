import { cutText } from "@/backend/text";
import { CLUB_NAME_MAX_LENGTH } from "@/clubs/clubDraft";

import type { SharedRead, SharedReadMember } from "./records";

/** One reader in the lanes of a club read. */
export interface LaneReader {
  userId: string;
  username: string;
  name: string;
  avatarUrl: string | null;
  /** Null when they haven't started. */
  place: number | null;
  isMe: boolean;
}

/** Somebody else on the track of a raft. */
export interface TrackReader {
  userId: string;
  name: string;
  avatarUrl: string | null;
  percent: number;
}

/** Readers too close to each other to be drawn apart. */
export interface PlaceGroup {
  from: number;
  to: number;
  readers: TrackReader[];
}

const READER_LANES_SHOWN = 8;

export function splitInvited(members: readonly SharedReadMember[]): {
  joined: SharedReadMember[];
  invited: SharedReadMember[];
} {
  return {
    joined: members.filter((member) => member.joinedAt !== null),
    invited: members.filter((member) => member.joinedAt === null),
  };
}

/** The further one of their place here and their own record; null when they haven't started. */
export function getMemberPlace({
  position,
  percent,
}: Pick<SharedReadMember, "position" | "percent">): number | null {
  return position ? Math.max(position, percent ?? 0) : percent;
}

/** The first `count` items, and how many there are besides. */
export function splitShown<Item>(
  items: readonly Item[],
  count: number,
  total = items.length,
): { shown: Item[]; moreCount: number } {
  const shown = items.slice(0, Math.max(0, count));
  return { shown, moreCount: Math.max(0, total - shown.length) };
}

/** The furthest first, and the reader before others at the same place. */
export function sortByPlace(readers: readonly LaneReader[]): LaneReader[] {
  return [...readers].sort(
    (a, b) => (b.place ?? -1) - (a.place ?? -1) || Number(b.isMe) - Number(a.isMe),
  );
}

/** The first lanes of sorted readers. The reader's own takes the last one rather than be hidden. */
export function pickLanes(
  sorted: readonly LaneReader[],
  limit = READER_LANES_SHOWN,
): { shown: LaneReader[]; moreCount: number } {
  const lanes = splitShown(sorted, Math.max(1, limit));
  const me = sorted.find(({ isMe }) => isMe);
  if (!me || lanes.shown.includes(me)) return lanes;
  return { ...lanes, shown: [...lanes.shown.slice(0, -1), me] };
}

/** Groups readers less than `threshold` percent points past the first one of their group. */
export function groupByPlace(readers: readonly TrackReader[], threshold: number): PlaceGroup[] {
  const groups: PlaceGroup[] = [];
  for (const reader of [...readers].sort((a, b) => a.percent - b.percent)) {
    const last = groups.at(-1);
    if (last && reader.percent - last.from < threshold) {
      last.readers.push(reader);
      last.to = reader.percent;
    } else {
      groups.push({ from: reader.percent, to: reader.percent, readers: [reader] });
    }
  }
  return groups;
}

/** What a club made of the raft is called at first. */
export function defaultClubName(read: Pick<SharedRead, "title" | "bookTitle">): string {
  return cutText((read.title ?? read.bookTitle).trim(), CLUB_NAME_MAX_LENGTH).trim();
}
