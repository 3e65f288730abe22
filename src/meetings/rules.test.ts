/*
 * Pins down the rules for club meetings and reading sections with fixed inputs: what makes a typed
 * meeting draft acceptable, when a meeting still waits for an answer, which meeting the card
 * shows, what the clock says elsewhere, and how section data is read and named. Nothing here is
 * mocked. The rules that depend on the present take it as an argument, so the first groups of
 * tests share one fixed moment and dates built around it.
 */
import i18n from "@/backend/i18n";

import { type MeetingDraft, parseMeetingDraft, toMeetingDraft } from "./meetingDraft";
import {
  chooseNextMeetingCard,
  getDaysUntil,
  isAwaitingAnswer,
  isRsvpReminderDue,
  type RsvpResponse,
} from "./meetingRules";
import { getClubTime } from "./meetingTimes";
import { formatSectionLabel, parseSections } from "./schedule/sections";

/**
 * Months count from zero, so this is noon on 5 March 2026 in the zone of the machine that runs the
 * tests.
 */
const now = new Date(2026, 2, 5, 12);
const at = (day: number, hours = 12, minutes = 0) =>
  new Date(2026, 2, day, hours, minutes).toISOString();

/**
 * Valid as it stands, so each case below spoils one thing. Its blanks matter too: notes of white
 * space and a section without a book must both be saved as null.
 */
const draft: MeetingDraft = {
  title: " Tea ",
  day: "2026-03-06",
  time: "19:00",
  where: "online",
  place: "The attic",
  link: "",
  notes: " \n",
  clubBookId: null,
  clubBookSectionId: "section",
};

// Some rows also fix the order of the checks: a missing day is reported before a faulty link. A
// time in the right shape but out of range, 25:00, counts as a missing day, while 7:00 without its
// leading zero is a time error. A start equal to now is already past.
test.each<[string, Partial<MeetingDraft>]>([
  ["titleRequired", { title: " \u00a0" }],
  ["titleTooLong", { title: "🫖".repeat(121) }],
  ["dayRequired", { day: null, link: "no link" }],
  ["dayRequired", { day: "2026-3-6" }],
  ["dayRequired", { day: "2027-02-30" }],
  ["dayRequired", { time: "25:00" }],
  ["timeRequired", { time: "7:00" }],
  ["inPast", { day: "2026-03-05", time: "12:00" }],
  ["linkInvalid", { link: "http://example.com" }],
  ["linkInvalid", { link: "https://" }],
  ["linkInvalid", { link: "https://a b" }],
  ["linkTooLong", { link: `https://${"a".repeat(493)}` }],
  ["placeTooLong", { where: "in_person", place: "a".repeat(201) }],
  ["notesTooLong", { notes: "🫖".repeat(2001) }],
])("a draft is refused with %s", (error, changes) => {
  expect(parseMeetingDraft({ ...draft, ...changes }, "UTC", now)).toEqual({ ok: false, error });
});

test("of link and place the chosen one is saved, and the other stays typed", () => {
  // The teapot takes two UTF-16 units, so 120 of them have a length of 240 and still pass: the
  // limit counts characters, not units.
  const typed = { ...draft, title: "🫖".repeat(120), link: "no link" };
  const fields = {
    title: typed.title,
    starts_at: at(6, 19),
    time_zone: "Asia/Tokyo",
    location_text: "The attic",
    meeting_url: null,
    description: null,
    club_book_id: null,
    club_book_section_id: null,
  };
  // The typed 19:00 is expected as 19:00 on this machine, with Asia/Tokyo merely stored beside it.
  // The faulty link does no harm, because the meeting is in person.
  const inPerson = parseMeetingDraft({ ...typed, where: "in_person" }, "Asia/Tokyo", now);
  expect(inPerson).toEqual({ ok: true, fields });

  // Once it has begun it keeps its time, and can't be moved to another one that has passed.
  const [begun, moved] = [new Date(at(6, 20)), at(6, 18)];
  expect(parseMeetingDraft({ ...typed, link: "" }, "UTC", begun, fields.starts_at).ok).toBe(true);
  // The old start was 18:00, the draft says 19:00 and it is now 20:00. The past time is reported
  // before the faulty link.
  expect(parseMeetingDraft(typed, "UTC", begun, moved)).toMatchObject({ error: "inPast" });

  expect(toMeetingDraft(fields)).toMatchObject({ day: "2026-03-06", where: "in_person" });
  const both = toMeetingDraft({ ...fields, meeting_url: "https://a" });
  expect(both).toMatchObject({ where: "online", place: "The attic", link: "https://a" });
});

test("a meeting waits for an answer for two weeks, and reminds for three days", () => {
  const ask = (starts_at: string, answer: RsvpResponse | null = null) => [
    isAwaitingAnswer({ starts_at, cancelled_at: null }, answer, now),
    isRsvpReminderDue({ starts_at, cancelled_at: null }, answer, now),
  ];
  expect(ask(at(5, 12))).toEqual([false, false]);
  // Days are counted by the calendar: 23:00 on the 8th is three days away from noon on the 5th,
  // and midnight an hour later is four.
  expect(ask(at(8, 23))).toEqual([true, true]);
  expect(ask(at(8, 23), "maybe")).toEqual([false, false]);
  expect(ask(at(9, 0))).toEqual([true, false]);
  // Exactly fourteen days ahead is already outside the two weeks.
  expect(ask(new Date(now.getTime() + 14 * 86_400_000).toISOString())).toEqual([false, false]);

  // Forty minutes apart, but across midnight, so one day.
  expect(getDaysUntil(at(6, 0, 30), new Date(2026, 2, 5, 23, 50))).toBe(1);
  // Clocks change in most zones between these two days.
  expect(getDaysUntil(new Date(2026, 3, 2).toISOString(), new Date(2026, 2, 1, 23))).toBe(32);
});

// An unanswered meeting on the 10th beats an answered one on the 6th, but one twenty days off is
// too far to do so. A declined meeting shows only when it is pinned.
test.each<[string | null, [string, number, RsvpResponse | null][], string | null]>([
  [
    "unanswered",
    [
      ["answered", 6, "going"],
      ["unanswered", 10, null],
    ],
    null,
  ],
  [
    "answered",
    [
      ["answered", 6, "going"],
      ["far away", 25, null],
    ],
    null,
  ],
  [null, [["declined", 6, "not_going"]], null],
  [
    "declined",
    [
      ["unanswered", 6, null],
      ["declined", 7, "not_going"],
    ],
    "declined",
  ],
])("the card shows the meeting that matters: %s", (shown, meetings, pinnedId) => {
  const list = meetings.map(([id, day, response]) => ({
    id,
    starts_at: at(day),
    cancelled_at: null,
    club_event_rsvps: response ? [{ user_id: "me", response }] : [],
  }));
  expect(chooseNextMeetingCard(list, "me", pinnedId, now)?.id ?? null).toBe(shown);
});

test("a meeting planned elsewhere also tells the time there", () => {
  const planned = (time_zone: string | null) =>
    getClubTime({ starts_at: "2026-07-01T18:30:00Z", time_zone }, "en-US");
  const { timeZone } = Intl.DateTimeFormat().resolvedOptions();
  // The machine's own zone would give null, so another one is picked.
  const far = timeZone === "Asia/Tokyo" ? "America/Chicago" : "Asia/Tokyo";
  // The white space before AM or PM may be a narrow no-break space, depending on the locale data.
  expect(planned(far)?.time).toMatch(far === "Asia/Tokyo" ? /^3:30\sAM$/ : /^1:30\sPM$/);
  expect(planned("America/Argentina/Buenos_Aires")?.city).toBe("Buenos Aires");
  expect([timeZone, null, "Mars/Olympus"].map(planned)).toEqual([null, null, null]);
});

test("sections are read from any reply, and named", () => {
  const part = { id: "a", labelKind: "part", labelFrom: 2, labelTo: null, throughPercent: "12.5" };
  const rest = { ...part, labelKind: "pages", labelFrom: 7, labelTo: 7, throughPercent: 100 };
  const faulty = [0, -1, 100.1, "", "x", null].map((throughPercent) => ({
    ...part,
    throughPercent,
  }));
  const sections = parseSections([
    { ...rest, dueOn: "2026-03-01" },
    { ...part, labelTo: 3.5, dueOn: "2026-3-1" },
    { ...part, labelKind: "verse" },
    ...faulty,
    null,
  ]);
  // The reply had these two the other way round: they come back sorted by percent. A bad labelTo
  // or dueOn becomes null, while an unknown kind or a percent outside 0 to 100, zero included,
  // drops the section.
  expect(sections).toEqual([
    { ...part, throughPercent: 12.5, dueOn: null },
    { ...rest, dueOn: "2026-03-01" },
  ]);
  const chapters = { labelKind: "chapters", labelFrom: 3, labelTo: 7 } as const;
  expect([...sections, chapters].map((label) => formatSectionLabel(label, i18n.t))).toEqual([
    "Part 2",
    "Page 7",
    "Chapters 3–7",
  ]);
  expect(parseSections({ ...part })).toEqual([]);
});
