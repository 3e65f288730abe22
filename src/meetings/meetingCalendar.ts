import { foldText } from "@/backend/text";

import { isMeetingLink } from "./meetingDraft";

const MEETING_CALENDAR_LENGTH_MINUTES = 120;
/** An hour before the meeting. */
const MEETING_CALENDAR_REMINDER = "-PT1H";

const FILE_NAME_MAX_LENGTH = 60;
const LINE_MAX_BYTES = 75;

/** A meeting as other calendars take it. */
export interface MeetingCalendarEvent {
  id: string;
  title: string;
  startsAt: string;
  description: string;
  location: string | null;
  url: string | null;
}

export function getMeetingEnd(startsAt: string): Date {
  return new Date(Date.parse(startsAt) + MEETING_CALENDAR_LENGTH_MINUTES * 60_000);
}

/** "20260305T183000Z". */
export function toCalendarUtc(moment: Date): string {
  return moment.toISOString().replace(/[-:]|\.\d+/g, "");
}

export function buildGoogleCalendarUrl(event: MeetingCalendarEvent): string {
  const start = toCalendarUtc(new Date(event.startsAt));
  const query = [
    ["action", "TEMPLATE"],
    ["text", event.title],
    ["dates", `${start}/${toCalendarUtc(getMeetingEnd(event.startsAt))}`],
    ["details", event.description],
    ...(event.location ? [["location", event.location]] : []),
  ];
  const parts = query.map((pair) => pair.map(encodeFormText).join("="));
  return `https://calendar.google.com/calendar/render?${parts.join("&")}`;
}

/** As browsers encode forms, with %20 for a space. The phone's own URLSearchParams does it otherwise. */
function encodeFormText(text: string): string {
  const toHex = (character: string) => `%${character.charCodeAt(0).toString(16).toUpperCase()}`;
  return encodeURIComponent(text).replace(/[!'()~]/g, toHex);
}

/** A calendar file with the meeting and a reminder. */
export function buildIcsFile(event: MeetingCalendarEvent, now = new Date()): string {
  const title = escapeText(event.title);
  const lines = [
    "BEGIN:VCALENDAR",
    "VERSION:2.0",
    "PRODID:-//Quillmere//Club meetings//EN",
    "CALSCALE:GREGORIAN",
    "METHOD:PUBLISH",
    "BEGIN:VEVENT",
    `UID:${event.id}@quillmere`,
    `DTSTAMP:${toCalendarUtc(now)}`,
    `DTSTART:${toCalendarUtc(new Date(event.startsAt))}`,
    `DTEND:${toCalendarUtc(getMeetingEnd(event.startsAt))}`,
    `SUMMARY:${title}`,
    `DESCRIPTION:${escapeText(event.description)}`,
    event.location && `LOCATION:${escapeText(event.location)}`,
    // Written as it is: nothing in it may end the line.
    event.url && isMeetingLink(event.url) && `URL:${event.url}`,
    "BEGIN:VALARM",
    "ACTION:DISPLAY",
    `DESCRIPTION:${title}`,
    `TRIGGER:${MEETING_CALENDAR_REMINDER}`,
    "END:VALARM",
    "END:VEVENT",
    "END:VCALENDAR",
  ];
  return lines
    .filter((line) => typeof line === "string" && line !== "")
    .map((line) => `${foldLine(String(line))}\r\n`)
    .join("");
}

function escapeText(text: string): string {
  return text.replace(/[\\;,]/g, "\\$&").replace(/\r\n?|\n/g, "\\n");
}

/** Long lines go on in the next one after a space. Their length counts in bytes, and no character is cut. */
export function foldLine(line: string): string {
  let folded = "";
  let length = 0;
  for (const character of line) {
    const size = countBytes(character);
    if (length + size > LINE_MAX_BYTES) {
      folded += "\r\n ";
      length = 1;
    }
    folded += character;
    length += size;
  }
  return folded;
}

/** In UTF-8. */
function countBytes(character: string): number {
  const code = character.codePointAt(0) ?? 0;
  if (code < 0x80) return 1;
  if (code < 0x800) return 2;
  return code < 0x10000 ? 3 : 4;
}

export function getIcsFileName(title: string): string {
  const name = foldText(title)
    .replace(/[^a-z0-9]+/g, "-")
    .replace(/^-|-$/g, "")
    .slice(0, FILE_NAME_MAX_LENGTH)
    .replace(/-$/, "");
  return `${name || "meeting"}.ics`;
}
