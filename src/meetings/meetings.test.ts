import { changeClubRole, createClubWithSettings, removeClubMember } from "@/clubs/clubs";
import { joinPublicClub } from "@/clubs/membership";
import { makeRequestKey } from "@/backend/requestKey";

import { addReader, type Reader, signInAs, sql } from "../../local/testing/readers";
import { addWork, insert } from "../../supabase/tests/rows";
import type { ClubMeetingFields } from "./meetingDraft";
import {
  cancelClubMeeting,
  createClubMeeting,
  getMyUpcomingMeetings,
  getPastClubMeetings,
  getSectionProgress,
  getUnansweredMeetingCount,
  getUpcomingClubMeetings,
  reportClubMeeting,
  setClubMeetingAttendance,
  setClubMeetingRsvp,
  updateClubMeeting,
} from "./meetings";

const HOUR_MS = 3_600_000;
const inHours = (hours: number) => new Date(Date.now() + hours * HOUR_MS).toISOString();

const tea: ClubMeetingFields = {
  title: "Tea",
  starts_at: inHours(24),
  time_zone: "Europe/London",
  location_text: "The attic",
  meeting_url: null,
  description: null,
  club_book_id: null,
  club_book_section_id: null,
};

let owner: Reader;
let helper: Reader;
let clubId: string;

beforeEach(async () => {
  [owner, helper] = [await addReader(), await addReader()];
  await signInAs(owner);
  clubId = await createClubWithSettings({
    name: "Porch Lights",
    description: "",
    visibility: "public",
    is_listed: true,
    has_public_preview: false,
  });
  await signInAs(helper);
  await joinPublicClub(clubId);
  await signInAs(owner);
  await changeClubRole(clubId, helper.id, "moderator");
});

test("a meeting is planned once, answered, and counted until then", async () => {
  const work = await addWork();
  const book = await insert("club_books", { club_id: clubId, work_id: work.id, status: "current" });
  const section = await insert("club_book_sections", {
    club_book_id: book.id,
    label_kind: "part",
    label_from: 2,
    through_percent: 50,
  });
  const id = makeRequestKey();
  const fields = { ...tea, club_book_id: book.id, club_book_section_id: section.id };
  await createClubMeeting(clubId, { ...fields, title: "Tee" }, id);
  await createClubMeeting(clubId, fields, id);
  await setClubMeetingRsvp(id, "going");

  await signInAs(helper);
  expect(await getUnansweredMeetingCount()).toBe(1);
  const [mine] = await getMyUpcomingMeetings();
  expect(mine).toMatchObject({
    clubs: { name: "Porch Lights" },
    club_books: { works: { title: "Emma" } },
    club_event_rsvps: [],
  });
  await setClubMeetingRsvp(id, "not_going");
  expect(await getUnansweredMeetingCount()).toBe(0);
  expect(await getUpcomingClubMeetings(clubId)).toMatchObject([
    {
      title: "Tea",
      created_by: owner.id,
      section: { id: section.id, labelKind: "part", throughPercent: 50 },
    },
  ]);
  expect(await getSectionProgress(section.id)).toBeNull();
  await reportClubMeeting(id, "spam");

  await signInAs(await addReader());
  expect(await getMyUpcomingMeetings()).toEqual([]);
  await expect(setClubMeetingRsvp(id, "going")).rejects.toThrow(/isn't available/);
});

test("each list has the meetings of its time", async () => {
  const plan = (title: string, hours: number, cancelled_at: string | null = null) =>
    insert("club_events", { club_id: clubId, title, starts_at: inHours(hours), cancelled_at });
  await plan("over", -3.1);
  await plan("begun", -2.9);
  await plan("cancelled", 2, inHours(0));
  await plan("soon", 14 * 24 - 0.1);
  await plan("later", 14 * 24 + 0.1);
  const titles = (meetings: { title: string }[]) => meetings.map(({ title }) => title);

  const coming = await getUpcomingClubMeetings(clubId);
  expect(titles(coming)).toEqual(["begun", "cancelled", "soon", "later"]);
  expect(titles(await getPastClubMeetings(clubId))).toEqual(["over"]);
  expect(titles(await getMyUpcomingMeetings())).toEqual(["soon", "later"]);
  expect(await getUnansweredMeetingCount()).toBe(1);
});

test("whoever lost their role, or their place, is told that nothing was changed", async () => {
  const id = makeRequestKey();
  await signInAs(helper);
  await createClubMeeting(clubId, tea, id);
  await signInAs(owner);
  await changeClubRole(clubId, helper.id, "member");

  await signInAs(helper);
  const refusal = /Only the club's owner and moderators/;
  await expect(createClubMeeting(clubId, tea, makeRequestKey())).rejects.toThrow(refusal);
  await expect(updateClubMeeting(id, { ...tea, title: "Mine" })).rejects.toThrow(refusal);
  await expect(cancelClubMeeting(id)).rejects.toThrow(refusal);
  await expect(setClubMeetingAttendance(id, [])).rejects.toThrow(refusal);
  await removeClubMember(clubId, helper.id);
  await expect(cancelClubMeeting(id)).rejects.toThrow(/isn't there/);

  await signInAs(owner);
  expect(await getUpcomingClubMeetings(clubId)).toMatchObject([{ title: "Tea" }]);
  // Phones can't show such a day, and the whole page would fail.
  await expect(updateClubMeeting(id, { starts_at: "29000-01-01" })).rejects.toThrow("Pick a time");
  await cancelClubMeeting(id);
  await expect(updateClubMeeting(id, tea)).rejects.toThrow("This meeting was cancelled.");
});

test("who came is saved, also when one of them has left since", async () => {
  const meeting = await insert("club_events", {
    club_id: clubId,
    title: "Tea",
    starts_at: inHours(1),
  });
  await expect(setClubMeetingAttendance(meeting.id, [owner.id])).rejects.toThrow(/has started/);
  await sql("update public.club_events set starts_at = now() - interval '4 hours'");
  expect(await setClubMeetingAttendance(meeting.id, [helper.id])).toBe(1);
  await removeClubMember(clubId, helper.id);
  expect(await setClubMeetingAttendance(meeting.id, [helper.id, owner.id])).toBe(2);
  const [{ club_event_attendance: present } = { club_event_attendance: [] }] =
    await getPastClubMeetings(clubId);
  expect(present).toHaveLength(2);
});
