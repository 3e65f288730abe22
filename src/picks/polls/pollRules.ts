import type { ClubPoll, ClubPollOption } from "./polls";

const POLL_MIN_BOOKS = 2;
export const POLL_MAX_BOOKS = 5;

/** In the order in which they are offered. */
export const POLL_CLOSING_CHOICES = [
  { key: "day", days: 1 },
  { key: "threeDays", days: 3 },
  { key: "week", days: 7 },
  { key: "twoWeeks", days: 14 },
] as const;
export type PollClosing = (typeof POLL_CLOSING_CHOICES)[number]["key"];
export const DEFAULT_POLL_CLOSING: PollClosing = "week";

/** At the same time of day as now, also when clocks change until then. */
export function getPollClosingTime(closing: PollClosing, now: Date): Date {
  const days = POLL_CLOSING_CHOICES.find(({ key }) => key === closing)?.days ?? 7;
  const end = new Date(now);
  end.setDate(end.getDate() + days);
  return end;
}

export function canStartPoll(bookCount: number): boolean {
  return bookCount >= POLL_MIN_BOOKS && bookCount <= POLL_MAX_BOOKS;
}

export function canSeePollCounts({ options }: Pick<ClubPoll, "options">): boolean {
  return options.every(({ votes }) => votes !== null);
}

/** The options with the most votes: several after a tie, and all when nobody voted. */
export function getPollWinners(poll: Pick<ClubPoll, "options">): ClubPollOption[] {
  if (!canSeePollCounts(poll)) return [];
  const most = Math.max(...poll.options.map(({ votes }) => votes ?? 0));
  return poll.options.filter(({ votes }) => votes === most);
}

/** Which part of those who voted chose this option: 1 is everybody. */
export function getPollShare(
  { votes }: Pick<ClubPollOption, "votes">,
  { voterCount }: Pick<ClubPoll, "voterCount">,
): number {
  return votes === null || voterCount === 0 ? 0 : votes / voterCount;
}
