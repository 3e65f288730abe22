import { LIMITS } from "./schema";

// Each rule takes out what could name a person or open an account. Their order counts: a token
// inside a query goes with the query, and an address before the numbers in it.
const QUERY: Rule = [/\b([a-z][a-z\d+.-]{0,30}:\/\/[^\s?#"'<>]*)\?[^\s#"'<>]*/gi, "$1?[query]"];
const RULES_FOR_CODE: Rule[] = [
  [/\beyJ[\w-]{1,4096}\.[\w-]{1,4096}\.[\w-]{0,4096}/g, "[token]"],
  [/[\w.%+-]{1,64}@[a-z\d-]{1,63}(?:\.[a-z\d-]{1,63}){0,8}\.[a-z]{2,24}\b/gi, "[email]"],
  [/\b[\da-f]{8}-[\da-f]{4}-[\da-f]{4}-[\da-f]{4}-[\da-f]{12}\b/gi, "[id]"],
  [/\b(?=[\w-]{0,255}\d)(?=[\w-]{0,255}[a-z])[\w-]{32,}/gi, "[token]"],
];
const LONG_NUMBER: Rule = [/\d(?:[ ().-]{0,2}\d){6,}/g, "[number]"];

type Rule = [pattern: RegExp, replacement: string];

/** A line of a stack: "at name (file:1:2)", "in Component", or "name@file:1:2". */
const FRAME_LINE = /^\s*(?:at|in)\s|@\S+:\d+:\d+\)?\s*$/;

function apply(text: string, rules: Rule[]): string {
  return rules.reduce(
    (result, [pattern, replacement]) => result.replace(pattern, replacement),
    text,
  );
}

function scrubText(text: string): string {
  return apply(text, [QUERY, ...RULES_FOR_CODE, LONG_NUMBER]);
}

/** The places in the code keep their line and column numbers. */
function scrubStack(stack: string): string {
  return stack
    .split("\n")
    .map((line) => (FRAME_LINE.test(line) ? apply(line, RULES_FOR_CODE) : scrubText(line)))
    .join("\n");
}

/** Drops control characters, and halves of characters, which Postgres refuses to store. */
function toSafeCharacters(text: string): string {
  return text
    .replace(/[\uD800-\uDFFF]/gu, "\uFFFD")
    .replace(/[\u0000-\u0008\u000B-\u001F\u007F]/g, "");
}

/** The first units of a text; half a character at the cut is dropped. */
function cut(text: string, length: number): string {
  const start = text.slice(0, length);
  return text.length > length ? start.replace(/[\uD800-\uDBFF]$/, "") : start;
}

function truncate(text: string, limit: number): string {
  return text.length <= limit ? text : `${cut(text, limit - 1)}…`;
}

// Only twice the limit is ever looked at, so that a huge message costs no more than a long one.

export function cleanText(text: string, limit: number): string {
  return truncate(scrubText(toSafeCharacters(cut(text, 2 * limit))).trim(), limit);
}

export function cleanStack(stack: string, limit: number): string {
  return truncate(scrubStack(toSafeCharacters(cut(stack, 2 * limit))).trim(), limit);
}

export function cleanShortText(text: string | null, limit: number): string | null {
  if (text === null) return null;
  return truncate(toSafeCharacters(cut(text, 2 * limit)).trim(), limit) || null;
}

export function cleanRoute(route: string): string | null {
  const [path = ""] = toSafeCharacters(cut(route, 2 * LIMITS.route)).split(/[?#]/);
  const clean = truncate(scrubText(path).trim(), LIMITS.route);
  if (!clean || clean.startsWith("/")) return clean || null;
  return cut(`/${clean}`, LIMITS.route);
}
