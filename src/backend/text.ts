/** The start of the text, at most `maxUnits` UTF-16 units long; no character is cut in half. */
export function cutText(text: string, maxUnits: number): string {
  const cut = text.slice(0, maxUnits);
  const last = cut.charCodeAt(cut.length - 1);
  const endsInHalf = text.length > cut.length && last >= 0xd800 && last <= 0xdbff;
  return endsInHalf ? cut.slice(0, -1) : cut;
}

/** Characters as a reader counts them: an emoji is one, though it takes two UTF-16 units. */
export function countCharacters(text: string): number {
  return Array.from(text).length;
}

/**
 * With the digits of other scripts, such as "١٢", as the plain ones that forms read. Wide digits stay: they are
 * still being composed, and a browser would add what replaces them.
 */
export function toPlainDigits(text: string): string {
  return text.replace(/[^\P{Nd}0-9０-９]/gu, (digit) => {
    const code = digit.codePointAt(0) ?? 0;
    // A script's digits follow each other, from its zero on.
    let zero = code;
    while (/\p{Nd}/u.test(String.fromCodePoint(zero - 1))) zero--;
    return String((code - zero) % 10);
  });
}

/** A typed text as the backend stores it: without long runs of line breaks. */
export function tidyText(text: string): string {
  return text.trim().replace(/\n\s*\n\s*\n/g, "\n\n");
}

/** The order in which a computer keeps texts: for ids and times, not for what readers see. */
export function compareText(one: string, other: string): number {
  return Number(one > other) - Number(one < other);
}

/** With the plain apostrophe in place of those that phones and printed texts put there. */
export function toPlainApostrophes(text: string): string {
  return text.replace(/[‘’]/g, "'");
}

/** For comparing and searching: lower case, without accents. */
export function foldText(text: string): string {
  return toPlainApostrophes(text).normalize("NFD").replace(/\p{M}/gu, "").toLowerCase();
}

/** As `private.search_words` does it: "C. S. O’Lewis" and "cs olewis" are the same. */
function toSearchText(text: string): string {
  return foldText(text)
    .replace(/'/g, "")
    .replace(/\b([a-z])[. ]+(?=[a-z]\b)/g, "$1");
}

/** Whether each word of the query is somewhere in the texts; an empty one asks for nothing. */
export function matchesWords(
  texts: readonly (string | null | undefined)[],
  query: string,
): boolean {
  const words = toSearchText(query).split(/\s+/).filter(Boolean);
  if (words.length === 0) return true;
  const text = toSearchText(texts.filter(Boolean).join("\n"));
  return words.every((word) => text.includes(word));
}

/** One line made of several facts; those that are missing leave no gap. */
export function joinParts(...parts: (string | null | undefined | false)[]): string {
  return parts.filter(Boolean).join(" · ");
}
