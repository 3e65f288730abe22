import { isIsoDay } from "@/backend/readers";
import { countCharacters } from "@/backend/text";
import { type IsoDay, toIsoDay } from "@/ui/days";

import { type ClockTime, toClockTime } from "./clockTime";

export const MEETING_TITLE_MAX_LENGTH = 120;
export const MEETING_PLACE_MAX_LENGTH = 200;
export const MEETING_NOTES_MAX_LENGTH = 2000;
export const MEETING_LINK_MAX_LENGTH = 500;

/** What the form holds, as it was typed. Day and time are the reader's own. */
export interface MeetingDraft {
  title: string;
  day: IsoDay | null;
  time: ClockTime;
  where: "online" | "in_person";
  place: string;
  link: string;
  notes: string;
  clubBookId: string | null;
  clubBookSectionId: string | null;
}

/** What is saved of a meeting. */
export interface ClubMeetingFields {
  title: string;
  starts_at: string;
  /** The zone in which it was planned. */
  time_zone: string;
  location_text: string | null;
  meeting_url: string | null;
  description: string | null;
  club_book_id: string | null;
  club_book_section_id: string | null;
}

/** How long each text may be, by the fault that a longer one is. */
export const DRAFT_LIMITS = {
  titleTooLong: MEETING_TITLE_MAX_LENGTH,
  linkTooLong: MEETING_LINK_MAX_LENGTH,
  placeTooLong: MEETING_PLACE_MAX_LENGTH,
  notesTooLong: MEETING_NOTES_MAX_LENGTH,
} as const;

export type MeetingDraftError =
  | keyof typeof DRAFT_LIMITS
  | "titleRequired"
  | "dayRequired"
  | "timeRequired"
  | "inPast"
  | "linkInvalid";

type ParsedDraft =
  { ok: true; fields: ClubMeetingFields } | { ok: false; error: MeetingDraftError };

const DAY = /^\d{4}-\d{2}-\d{2}$/;
const TIME = /^\d{2}:\d{2}$/;

/**
 * What would be saved of the draft, or the first thing that is wrong with it. A meeting keeps the time for which
 * it was `planned`, also when that has come.
 */
export function parseMeetingDraft(
  draft: MeetingDraft,
  timeZone: string,
  now = new Date(),
  planned?: string,
): ParsedDraft {
  const { day, time, where, clubBookId } = draft;
  const title = draft.title.trim();
  const notes = draft.notes.trim();
  // The other of the two may still hold what was typed before.
  const link = where === "online" ? draft.link.trim() : "";
  const place = where === "in_person" ? draft.place.trim() : "";
  const startsAt = new Date(`${day}T${time}:00`);

  const faults: [MeetingDraftError, boolean][] = [
    ["titleRequired", title === ""],
    ["titleTooLong", countCharacters(title) > MEETING_TITLE_MAX_LENGTH],
    ["dayRequired", !DAY.test(day ?? "")],
    ["timeRequired", !TIME.test(time)],
    ["dayRequired", !isIsoDay(day) || Number.isNaN(startsAt.getTime())],
    ["inPast", startsAt <= now && startsAt.getTime() !== Date.parse(planned ?? "")],
    ["linkTooLong", link.length > MEETING_LINK_MAX_LENGTH],
    ["linkInvalid", link !== "" && !isMeetingLink(link)],
    ["placeTooLong", countCharacters(place) > MEETING_PLACE_MAX_LENGTH],
    ["notesTooLong", countCharacters(notes) > MEETING_NOTES_MAX_LENGTH],
  ];
  const fault = faults.find(([, isWrong]) => isWrong);
  if (fault) return { ok: false, error: fault[0] };

  return {
    ok: true,
    fields: {
      title,
      starts_at: startsAt.toISOString(),
      time_zone: timeZone,
      location_text: place || null,
      meeting_url: link || null,
      description: notes || null,
      club_book_id: clubBookId,
      club_book_section_id: clubBookId && draft.clubBookSectionId,
    },
  };
}

export function toMeetingDraft(meeting: Omit<ClubMeetingFields, "time_zone">): MeetingDraft {
  const startsAt = new Date(meeting.starts_at);
  return {
    title: meeting.title,
    day: toIsoDay(startsAt),
    time: toClockTime(startsAt),
    where: meeting.location_text && !meeting.meeting_url ? "in_person" : "online",
    place: meeting.location_text ?? "",
    link: meeting.meeting_url ?? "",
    notes: meeting.description ?? "",
    clubBookId: meeting.club_book_id,
    clubBookSectionId: meeting.club_book_section_id,
  };
}

/** What differs from the meeting as it was read. The rest is left as others may have changed it since. */
export function listChanges(
  fields: ClubMeetingFields,
  meeting: Omit<ClubMeetingFields, "time_zone">,
): Partial<ClubMeetingFields> {
  const { time_zone, ...others } = fields;
  const known = { ...meeting, starts_at: new Date(meeting.starts_at).toISOString() };
  const changed = Object.entries(others).filter(
    ([name, value]) => value !== known[name as keyof typeof others],
  );
  return { time_zone, ...(Object.fromEntries(changed) as Partial<ClubMeetingFields>) };
}

export function isMeetingLink(text: string): boolean {
  return /^https:\/\/\S+$/.test(text) && text.length <= MEETING_LINK_MAX_LENGTH;
}
