/**
 * Turns character references in outside text into the characters they stand for, in a single pass,
 * so "&amp;lt;" becomes "&lt;" and not "<".
 */
const CHARACTERS_BY_NAME = new Map([
  ["amp", "&"],
  ["lt", "<"],
  ["gt", ">"],
  ["quot", '"'],
  ["apos", "'"],
  ["nbsp", " "],
]);

/** "Simon &amp; Schuster" is "Simon & Schuster". */
export function decodeHtml(text: string): string {
  return text.replace(/&(?:#x([\da-f]+)|#(\d+)|([a-z]+));/gi, decodeReference);
}

function decodeReference(reference: string, hex?: string, decimal?: string, name?: string): string {
  if (name) return CHARACTERS_BY_NAME.get(name.toLowerCase()) ?? reference;
  // Without hex digits the decimal group has matched: "&#x41;" and "&#65;" both give 65, an "A".
  const code = hex ? parseInt(hex, 16) : Number(decimal);
  // Half a character is none.
  const isCharacter = code > 0 && code <= 0x10ffff && !(code >= 0xd800 && code <= 0xdfff);
  return isCharacter ? String.fromCodePoint(code) : reference;
}
