import { compareText } from "@/backend/text";
import { formatDate, formatDay, parseDay } from "@/ui/days";

import type { ClubBook } from "../clubs";

/**
 * The books that the club reads next, in their order. `pendingOrder` are the ids in an order that is
 * being saved; it counts as long as it names exactly these books.
 */
export function getUpNext(
  books: readonly ClubBook[],
  pendingOrder: readonly string[] | null = null,
): ClubBook[] {
  const upcoming = books.filter(({ status }) => status === "upcoming");
  const places = new Map(pendingOrder?.map((id, place) => [id, place]));
  if (places.size === upcoming.length && upcoming.every(({ id }) => places.has(id))) {
    return upcoming.sort(
      (one, other) => placeOf(places.get(one.id)) - placeOf(places.get(other.id)),
    );
  }
  return upcoming.sort(
    (one, other) =>
      placeOf(one.queue_position) - placeOf(other.queue_position) ||
      compareText(one.created_at, other.created_at) ||
      compareText(one.id, other.id),
  );
}

/** A book without a place comes last. */
function placeOf(place: number | null | undefined): number {
  return place ?? Number.MAX_SAFE_INTEGER;
}

/** What the club has read, the newest first. */
export function getReadTogether(books: readonly ClubBook[]): ClubBook[] {
  const endOf = (book: ClubBook) => book.ends_on ?? book.created_at;
  return books
    .filter(({ status }) => status === "finished")
    .sort((one, other) => compareText(endOf(other), endOf(one)));
}

/** The place where the club has this book already, so that it can't be added to `target`. */
export function getClubBookConflict(
  books: readonly ClubBook[],
  workId: string,
  target: "current" | "upcoming",
): "current" | "upcoming" | null {
  const places = books.filter((book) => book.work_id === workId).map(({ status }) => status);
  if (places.includes("current")) return "current";
  return target === "upcoming" && places.includes("upcoming") ? "upcoming" : null;
}

/** The first meeting about the book that stands; `meetings` come in their order. */
export function getNextBookMeeting<
  Meeting extends { club_book_id: string | null; cancelled_at: string | null },
>(meetings: readonly Meeting[], clubBookId: string): Meeting | undefined {
  return meetings.find((meeting) => meeting.club_book_id === clubBookId && !meeting.cancelled_at);
}

/** "Dec" this year, else "Dec 2022". */
export function formatFinishedMonth(
  endsOn: string | null,
  locale: string,
  thisYear: number,
): string | null {
  if (!endsOn) return null;
  const day = parseDay(endsOn);
  return day.getFullYear() === thisYear
    ? formatDate(day, locale, "shortMonth")
    : formatDay(endsOn, locale, "month");
}
