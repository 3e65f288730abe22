import { callRpc, dataOf, requireUserId } from "@/backend/calls";
import { supabase } from "@/backend/client";
import { todayIsoDay } from "@/ui/days";

import {
  parseLifetimeStats,
  parseReadingStats,
  parseReadingTogether,
  parseYearBooks,
} from "./parsing";
import type { LifetimeStats, ReadingStats, ReadingTogetherStats, YearBook } from "./records";

// Without a reader these are about the signed-in one, and without a year about the present one.

const yearOf = (userId?: string, year?: number) => ({
  p_user_id: userId,
  p_year: year,
  p_today: todayIsoDay(),
});

/** Null when the reader's stats aren't visible to the viewer. */
export async function getReadingStats(
  userId?: string,
  year?: number,
): Promise<ReadingStats | null> {
  return parseReadingStats(await callRpc("get_reading_stats", yearOf(userId, year)));
}

/** What was finished or stopped in the year, the latest first. */
export async function getYearBooks(userId?: string, year?: number): Promise<YearBook[]> {
  return parseYearBooks(await callRpc("get_year_books", yearOf(userId, year)));
}

export async function getReadingTogether(
  userId?: string,
  year?: number,
): Promise<ReadingTogetherStats | null> {
  return parseReadingTogether(await callRpc("get_reading_together", yearOf(userId, year)));
}

export async function getLifetimeStats(userId?: string): Promise<LifetimeStats | null> {
  return parseLifetimeStats(await callRpc("get_lifetime_stats", { p_user_id: userId }));
}

/** Replaces the goal that the year may have. */
export async function setReadingGoal(year: number, booksTarget: number): Promise<void> {
  const userId = await requireUserId();
  const goal = { user_id: userId, year, books_target: booksTarget };
  dataOf(await supabase.from("reading_goals").upsert(goal, { onConflict: "user_id,year" }));
}

export async function clearReadingGoal(year: number): Promise<void> {
  const userId = await requireUserId();
  dataOf(await supabase.from("reading_goals").delete().eq("user_id", userId).eq("year", year));
}
