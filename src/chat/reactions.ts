import { isRecord, listOf } from "@/backend/readers";

/** In the order in which they are offered. */
export const REACTION_EMOJI = {
  like: "\u{1F44D}",
  love: "\u2764\uFE0F",
  laugh: "\u{1F602}",
  wow: "\u{1F62E}",
  sad: "\u{1F622}",
  book: "\u{1F4D6}",
} as const;

export type ReactionKey = keyof typeof REACTION_EMOJI;
export const REACTION_KEYS = Object.keys(REACTION_EMOJI) as ReactionKey[];

export interface ReactionCount {
  reaction: ReactionKey;
  count: number;
  /** The reader gave it. They have at most one on a message. */
  isMine: boolean;
}

export function parseReactions(value: unknown): ReactionCount[] {
  return listOf(value, (item) => {
    if (!isRecord(item)) return null;
    const { count, mine } = item;
    const reaction = REACTION_KEYS.find((key) => key === item.reaction);
    if (!reaction || typeof count !== "number" || !(count >= 1 && count < Infinity)) return null;
    return { reaction, count: Math.round(count), isMine: mine === true };
  });
}

export function getMyReaction(reactions: readonly ReactionCount[]): ReactionKey | null {
  return reactions.find(({ isMine }) => isMine)?.reaction ?? null;
}

/** The reactions with the reader's own replaced by another one, or by none. */
export function applyMyReaction(
  reactions: readonly ReactionCount[],
  mine: ReactionKey | null,
): ReactionCount[] {
  const others = reactions
    .map((entry) => (entry.isMine ? { ...entry, count: entry.count - 1, isMine: false } : entry))
    .filter(({ count }) => count > 0);
  if (!mine) return others;
  if (!others.some(({ reaction }) => reaction === mine)) {
    return [...others, { reaction: mine, count: 1, isMine: true }];
  }
  return others.map((entry) =>
    entry.reaction === mine ? { ...entry, count: entry.count + 1, isMine: true } : entry,
  );
}
