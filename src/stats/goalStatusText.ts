import type { TFunction } from "i18next";

import { getGoalPace, getGoalRemaining, type GoalRemaining } from "./goalPace";

/** Where the reader stands with a goal, in words: ahead of an even pace, or what is left to read. */
export function goalStatusText(
  t: TFunction,
  goal: number,
  finished: number,
  year: number,
  today: Date,
): string | null {
  const pace = getGoalPace(goal, finished, year, today);
  if (!pace) return null;
  switch (pace.kind) {
    case "behind": {
      const remaining = getGoalRemaining(goal, finished, year, today);
      return remaining && remainingText(t, remaining);
    }
    case "ahead":
    case "ended":
      return t(`stats.pace.${pace.kind}`, { count: pace.books });
    default:
      return t(`stats.pace.${pace.kind}`);
  }
}

function remainingText(t: TFunction, { books: count, rate }: GoalRemaining): string {
  if (!rate) return t("stats.remaining.plain", { count });
  return rate.per === "week"
    ? t("stats.remaining.perWeek", { count, rate: rate.books })
    : t("stats.remaining.perMonth", { count, rate: rate.books });
}
