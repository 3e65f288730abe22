import {
  buildGoogleCalendarUrl,
  buildIcsFile,
  foldLine,
  getIcsFileName,
  type MeetingCalendarEvent,
} from "./meetingCalendar";

const event: MeetingCalendarEvent = {
  id: "m1",
  title: "Book night: Night Harbor, part 1",
  startsAt: "2026-03-05T23:30:00.000Z",
  description: "Chapters 1 to 5\nAbout Night Harbor\nTuesday Readers on Quillmere",
  location: "Corner café",
  url: null,
};

test("a calendar's address takes the meeting as a form would", () => {
  expect(buildGoogleCalendarUrl(event).split("?")[1]).toBe(
    "action=TEMPLATE&text=Book%20night%3A%20Night%20Harbor%2C%20part%201" +
      "&dates=20260305T233000Z%2F20260306T013000Z" +
      "&details=Chapters%201%20to%205%0AAbout%20Night%20Harbor%0ATuesday%20Readers%20on%20Quillmere" +
      "&location=Corner%20caf%C3%A9",
  );
  expect(buildGoogleCalendarUrl({ ...event, title: "C++ (it's ~*fun*!)" })).toContain(
    "text=C%2B%2B%20%28it%27s%20%7E*fun*%21%29&",
  );
});

test("a calendar file holds the meeting and a reminder", () => {
  const file = buildIcsFile(event, new Date("2026-03-01T09:15:42.999Z"));
  expect(file.split("\r\n")).toEqual([
    "BEGIN:VCALENDAR",
    "VERSION:2.0",
    "PRODID:-//Quillmere//Club meetings//EN",
    "CALSCALE:GREGORIAN",
    "METHOD:PUBLISH",
    "BEGIN:VEVENT",
    "UID:m1@quillmere",
    "DTSTAMP:20260301T091542Z",
    "DTSTART:20260305T233000Z",
    "DTEND:20260306T013000Z",
    "SUMMARY:Book night: Night Harbor\\, part 1",
    "DESCRIPTION:Chapters 1 to 5\\nAbout Night Harbor\\nTuesday Readers on Quillme",
    " re",
    "LOCATION:Corner café",
    "BEGIN:VALARM",
    "ACTION:DISPLAY",
    "DESCRIPTION:Book night: Night Harbor\\, part 1",
    "TRIGGER:-PT1H",
    "END:VALARM",
    "END:VEVENT",
    "END:VCALENDAR",
    "",
  ]);
});

test("nothing that was typed ends a line of the file", () => {
  const link = "https://example.com/a,b";
  const typed = { ...event, title: "a\\n;\r\nb\rc", location: link, url: link };
  const lines = buildIcsFile(typed).split("\r\n");
  expect(lines).toContain("SUMMARY:a\\\\n\\;\\nb\\nc");
  expect(lines).toContain("LOCATION:https://example.com/a\\,b");
  expect(lines).toContain(`URL:${link}`);
  expect(buildIcsFile({ ...typed, url: "https://a\r\nATTENDEE:b" })).not.toContain("ATTENDEE");
});

test.each([
  ["a".repeat(75), ["a".repeat(75)]],
  ["a".repeat(76), ["a".repeat(75), " a"]],
  [`${"a".repeat(73)}漢b`, ["a".repeat(73), " 漢b"]],
  ["🫖".repeat(37), ["🫖".repeat(18), ` ${"🫖".repeat(18)}`, " 🫖"]],
])("a long line is folded by its bytes", (line, folded) => {
  expect(foldLine(line).split("\r\n")).toEqual(folded);
});

test.each([
  ["Café Night, Part 2!", "cafe-night-part-2.ics"],
  ["読書会", "meeting.ics"],
  [`${"a".repeat(59)} b`, `${"a".repeat(59)}.ics`],
  ["a".repeat(70), `${"a".repeat(60)}.ics`],
])("the file of %p is called %p", (title, name) => {
  expect(getIcsFileName(title)).toBe(name);
});
