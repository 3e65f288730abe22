import { callRpc } from "@/backend/calls";
import { isRecord, nonEmptyText } from "@/backend/readers";
import { roundPercent } from "@/library/progressRules";
import { notifyReadingScheduleChanged } from "@/library/scheduleEvents";
import type { IsoDay } from "@/ui/days";

import { parseSections, type ScheduleSection } from "./sections";

/** How a club reads a book, with what its editor needs to know of the book. */
export interface ClubBookSchedule {
  clubBookId: string;
  clubId: string;
  bookTitle: string;
  startsOn: IsoDay | null;
  endsOn: IsoDay | null;
  /** Null when nobody knows how long the book is: ends are then percents. */
  pageCount: number | null;
  canEdit: boolean;
  sections: ScheduleSection[];
}

/** A section as it is planned. It has no id before it is saved, and NaN for an end that can't be read. */
export interface SectionDraft extends Omit<ScheduleSection, "id"> {
  id: string | null;
}

const SCHEDULE_ERRORS = {
  schedule_staff_only: "readingSchedule.errors.staffOnly",
  schedule_too_many: "readingSchedule.errors.tooMany",
  schedule_invalid_label: "readingSchedule.errors.invalidLabel",
  schedule_bad_order: "readingSchedule.errors.badOrder",
  schedule_must_reach_end: "readingSchedule.errors.mustReachEnd",
  schedule_bad_dates: "readingSchedule.errors.badDates",
  schedule_changed: "readingSchedule.errors.changed",
} as const;

/** Null when the book is none of a club of the reader's. */
export async function getClubBookSchedule(clubBookId: string): Promise<ClubBookSchedule | null> {
  const args = { p_club_book_id: clubBookId };
  return parseClubBookSchedule(await callRpc("get_club_book_schedule", args, SCHEDULE_ERRORS));
}

export function parseClubBookSchedule(value: unknown): ClubBookSchedule | null {
  if (!isRecord(value)) return null;
  const clubBookId = nonEmptyText(value.clubBookId);
  const clubId = nonEmptyText(value.clubId);
  if (!clubBookId || !clubId) return null;

  const { pageCount } = value;
  const isLength = typeof pageCount === "number" && Number.isInteger(pageCount) && pageCount > 0;
  return {
    clubBookId,
    clubId,
    bookTitle: nonEmptyText(value.bookTitle) ?? "",
    startsOn: nonEmptyText(value.startsOn),
    endsOn: nonEmptyText(value.endsOn),
    pageCount: isLength ? pageCount : null,
    canEdit: value.canEdit === true,
    sections: parseSections(value.sections),
  };
}

const toSent = (drafts: readonly SectionDraft[]) =>
  drafts.map(({ id, labelKind, labelFrom, labelTo, throughPercent, dueOn }) => ({
    ...(id && { id }),
    labelKind,
    labelFrom,
    labelTo,
    throughPercent: roundPercent(throughPercent),
    dueOn,
  }));

/** Whether both divide the book alike. New sections get their ids when they are saved. */
export function isSameSchedule(
  one: readonly SectionDraft[],
  other: readonly SectionDraft[],
): boolean {
  const [first, second] = [one, other].map((drafts) =>
    JSON.stringify(toSent(drafts.map((draft) => ({ ...draft, id: null })))),
  );
  return first === second;
}

/**
 * Saves the whole schedule and answers it as it is now. None at all takes it away. Nothing is saved when it
 * isn't the one any more that was `seen`.
 */
export async function saveClubBookSchedule(
  clubBookId: string,
  drafts: readonly SectionDraft[],
  seen?: readonly ScheduleSection[],
): Promise<ScheduleSection[]> {
  const args = {
    p_club_book_id: clubBookId,
    p_sections: toSent(drafts),
    p_seen: seen?.map((section) => ({ ...section })),
  };
  const saved = await callRpc("set_club_book_schedule", args, SCHEDULE_ERRORS);
  notifyReadingScheduleChanged();
  return parseSections(saved);
}
