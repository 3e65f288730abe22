import type { ScheduleSection } from "@/meetings/schedule/sections";

import { getNotificationRoute, shouldShowWhileOpen } from "./notificationData";
import { parseReminderReads } from "./notificationService";
import { isPushToken } from "./pushRegistration";
import {
  diffReminders,
  planMeetingReminders,
  planPollReminders,
  planSectionReminders,
  type ReminderMeeting,
} from "./reminderPlans";

const HOUR = 60 * 60 * 1000;
const now = new Date(2030, 4, 1, 8, 59);
const inHours = (hours: number) => new Date(now.getTime() + hours * HOUR).toISOString();
const idsOf = (reminders: { id: string }[]) => reminders.map(({ id }) => id);

const meeting = (id: string, startsAt: string, changes: Partial<ReminderMeeting> = {}) => ({
  id,
  clubId: "club",
  clubName: null,
  title: "Tea",
  startsAt,
  isCancelled: false,
  myResponse: "going" as const,
  ...changes,
});

test("meetings are announced a day and an hour before, to those who come", () => {
  const time = (hours: number) => Date.parse(inHours(hours));
  const meetings = [
    meeting("later", inHours(48), { myResponse: "maybe" }),
    meeting("today", inHours(5)),
    meeting("now", inHours(0.5)),
    meeting("over", inHours(-1)),
    meeting("never", "someday"),
    meeting("cancelled", inHours(48), { isCancelled: true }),
    meeting("refused", inHours(48), { myResponse: "not_going" }),
    meeting("unanswered", inHours(48), { myResponse: null }),
  ];
  const planned = planMeetingReminders(meetings, now);
  expect(idsOf(planned)).toEqual([
    `meeting-today-hour-${time(5)}`,
    `meeting-later-day-${time(48)}`,
    `meeting-later-hour-${time(48)}`,
  ]);
  expect(planned.map(({ date }) => date.toISOString())).toEqual([4, 24, 47].map(inHours));

  const many = Array.from({ length: 25 }, (_, index) => meeting(`${index}`, inHours(125 - index)));
  const latest = planMeetingReminders(many, now).at(-1);
  expect(latest?.meetingId).toBe("5");
});

test("sections are announced on the morning when they are due, until they are read", () => {
  const section = (id: string, dueOn: string | null, throughPercent = 50): ScheduleSection => ({
    id,
    labelKind: "part",
    labelFrom: 1,
    labelTo: null,
    throughPercent,
    dueOn,
  });
  const read = (sections: ScheduleSection[], myPosition = 20) => ({
    sharedReadId: "read",
    clubId: "club",
    clubName: "Owls",
    myPosition,
    sections,
  });
  const reads = [
    read([section("read", "2030-05-03", 20), section("next", "2030-05-03"), section("free", null)]),
    read([section("past", "2030-04-30"), section("today", "2030-05-01")], 0),
  ];
  expect(idsOf(planSectionReminders(reads, now))).toEqual([
    "section-today-2030-05-01",
    "section-next-2030-05-03",
  ]);
  const [today] = planSectionReminders(reads, now);
  expect(today?.date).toEqual(new Date(2030, 4, 1, 9));
  expect(idsOf(planSectionReminders(reads, new Date(2030, 4, 1, 9)))).toHaveLength(1);

  const days = Array.from({ length: 12 }, (_, index) =>
    section(`${index}`, `2030-06-${30 - index}`),
  );
  expect(planSectionReminders([read(days)], now).map((one) => one.section.id)).toEqual([
    "11",
    "10",
    "9",
    "8",
    "7",
    "6",
    "5",
    "4",
    "3",
    "2",
  ]);
});

test("polls are announced a day before they close", () => {
  const poll = (pollId: string, closesAt: string) => ({
    pollId,
    clubId: "club",
    clubName: "Owls",
    closesAt,
  });
  const polls = [poll("soon", inHours(23)), poll("next", inHours(25)), poll("never", "?")];
  expect(planPollReminders(polls, now)).toEqual([
    expect.objectContaining({
      id: `poll-next-${Date.parse(inHours(25))}`,
      date: new Date(inHours(1)),
    }),
  ]);
  const many = [6, 5, 4, 3, 2, 1, 0].map((day) => poll(`${day}`, inHours(48 + day)));
  expect(planPollReminders(many, now).map(({ pollId }) => pollId)).toEqual([..."01234"]);
});

test("only what changed is scheduled or cancelled, among reminders of the same kind", () => {
  const before = planMeetingReminders([meeting("a", inHours(5)), meeting("b", inHours(6))], now);
  const waiting = [
    ...before.map(({ id, date }) => ({
      id,
      data: { kind: "meeting_reminder" as const, zoneOffset: date.getTimezoneOffset() },
    })),
    { id: "poll", data: { kind: "poll_reminder" as const } },
  ];
  const renamed = meeting("a", inHours(5), { title: "Cake" });
  const after = planMeetingReminders([renamed, meeting("b", inHours(7))], now);
  const { toCancel, toSchedule } = diffReminders(after, waiting);
  expect([toCancel, idsOf(toSchedule)]).toEqual([[before[1]?.id], [after[1]?.id]]);
  expect(diffReminders([], waiting, "poll_reminder").toCancel).toEqual(["poll"]);

  // After a journey all of them would come, and name the time, as at home.
  const offset = jest.spyOn(Date.prototype, "getTimezoneOffset").mockReturnValue(-840);
  const elsewhere = diffReminders(before, waiting);
  offset.mockRestore();
  expect([elsewhere.toCancel, idsOf(elsewhere.toSchedule)]).toEqual([idsOf(before), idsOf(before)]);
});

test("a tap opens the page in its own tab, and only what has the right form", () => {
  const id = "0F0E0D0C-0000-4000-8000-000000000001";
  for (const [data, route] of [
    [{ kind: "message", conversationId: id }, `/(tabs)/(messages)/chat/${id}`],
    [{ kind: "message_request", conversationId: id }, `/(tabs)/(messages)/chat/${id}`],
    [{ kind: "friend_request", username: "ada.m" }, "/(tabs)/(profile)/u/ada.m"],
    [{ kind: "friend_accepted", username: "ada.m" }, "/(tabs)/(profile)/u/ada.m"],
    [{ kind: "club_poll", clubId: id }, `/(tabs)/(clubs)/clubs/${id}`],
    [{ kind: "meeting_reminder", clubId: id }, `/(tabs)/(clubs)/clubs/${id}`],
    [{ kind: "section_reminder", sharedReadId: id }, `/(tabs)/(clubs)/read-together/${id}`],
    [{ kind: "message", conversationId: "../profile" }, null],
    [{ kind: "message", clubId: id }, null],
    [{ kind: "friend_request", username: "Ada" }, null],
    [{ kind: "friend_request", username: "a".repeat(31) }, null],
    [{ kind: "meeting_reminder", meetingId: id }, null],
    [{ kind: "news", clubId: id }, null],
    [{}, null],
  ] as const) {
    expect(getNotificationRoute(data as object)).toBe(route);
  }

  expect(shouldShowWhileOpen({ conversationId: "a" }, "a")).toBe(false);
  expect(shouldShowWhileOpen({ conversationId: "b" }, "a")).toBe(true);
  expect(shouldShowWhileOpen({ username: "ada" }, "a")).toBe(true);
  expect(shouldShowWhileOpen({}, null)).toBe(true);
});

test("what the backend and the push service say is read with care", () => {
  const read = { sharedReadId: "a", clubId: "b", clubName: "Owls", sections: null };
  const positions = ["37.5", 12, "half", undefined, [3]].map((myPosition) => ({
    ...read,
    myPosition,
  }));
  expect(parseReminderReads(positions).map(({ myPosition }) => myPosition)).toEqual([
    37.5, 12, 0, 0, 0,
  ]);
  expect(parseReminderReads([{ ...read, clubName: undefined }, null, [read]])).toEqual([]);
  expect(parseReminderReads({ read })).toEqual([]);

  const tokens = ["ExpoPushToken[a-B_9]", `ExponentPushToken[${"a".repeat(190)}]`];
  expect(tokens.every(isPushToken)).toBe(true);
  const others = ["ExpoPushToken[]", `ExpoPushToken[${"a".repeat(191)}]`, "ExpoPushToken[a]\n", 1];
  expect(others.some(isPushToken)).toBe(false);
});
