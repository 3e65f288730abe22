// An ISBN travels as digits alone. The last of an ISBN-10 may be "X", which stands for 10.

/** How an ISBN is typed: phones' number pads have no X, and this keyboard has digits and letters. */
export const ISBN_INPUT = {
  keyboardType: "visible-password",
  autoComplete: "off",
  autoCorrect: false,
} as const;

export function cleanIsbn(text: string): string {
  // The number in the label "ISBN-13" is no part of it.
  return text.toUpperCase().replace(/ISBN[ -]?1[03]\b|[^0-9X]/g, "");
}

export function isValidIsbn(text: string): boolean {
  const isbn = cleanIsbn(text);
  if (/^\d{9}[\dX]$/.test(isbn)) return sumIsbn10(isbn) % 11 === 0;
  return /^97[89]\d{10}$/.test(isbn) && sumIsbn13(isbn) % 10 === 0;
}

export function toIsbn13(text: string): string | null {
  const isbn = cleanIsbn(text);
  if (!isValidIsbn(isbn)) return null;
  if (isbn.length === 13) return isbn;
  const body = `978${isbn.slice(0, 9)}`;
  return `${body}${(10 - (sumIsbn13(body) % 10)) % 10}`;
}

/** Only ISBNs that begin with 978 have a form of ten characters. */
export function toIsbn10(text: string): string | null {
  const isbn = toIsbn13(text);
  if (!isbn?.startsWith("978")) return null;
  const body = isbn.slice(3, 12);
  const check = (11 - (sumIsbn10(body) % 11)) % 11;
  return `${body}${check === 10 ? "X" : check}`;
}

function sumIsbn10(characters: string): number {
  return Array.from(characters).reduce(
    (sum, character, index) => sum + (character === "X" ? 10 : Number(character)) * (10 - index),
    0,
  );
}

function sumIsbn13(digits: string): number {
  return Array.from(digits).reduce(
    (sum, digit, index) => sum + Number(digit) * (index % 2 === 0 ? 1 : 3),
    0,
  );
}

export type ScannedBarcode =
  | { kind: "isbn"; isbn: string }
  /** A shop's product code. */
  | { kind: "upc" }
  /** The second barcode that some books carry beside the one with the ISBN. */
  | { kind: "secondary" }
  | { kind: "other" };

export function classifyBarcode(value: string): ScannedBarcode {
  const code = cleanIsbn(value);
  if (isValidIsbn(code)) return { kind: "isbn", isbn: code };
  if (/^0?\d{12}$/.test(code)) return { kind: "upc" };
  return { kind: /^19\d{11}$/.test(code) ? "secondary" : "other" };
}

// Text recognition takes letters for digits and the other way round: "lSBN 978-O-3O6...".
const LABELLED_ISBN =
  /[I1l|]SBN(?:[- ]?1[03](?!\d))?[\s:.-]{0,4}([\dOoDIl|SB][\dOoDIl|SBXx \-]{8,20}[\dXxOo])/g;
const LOOK_ALIKES: Record<string, string> = {
  O: "0",
  o: "0",
  D: "0",
  I: "1",
  l: "1",
  "|": "1",
  S: "5",
  B: "8",
};
const DIGIT_RUN = /\d[\d -]*\d/g;
const GROUPED_ISBN10 = /(?:^|[^A-Za-z\d-])(\d{1,5}[- ]\d{1,7}[- ]\d{1,7}[- ][\dX])(?![A-Za-z\d])/g;

/** The first ISBN in text read from a photo: beside its label, else anywhere. */
export function findIsbnInText(lines: readonly string[]): string | null {
  const text = lines.join("\n");
  const candidates = [
    ...Array.from(text.matchAll(LABELLED_ISBN), ([, run = ""]) => {
      const isbn = cleanIsbn(run.replace(/[OoDIl|SB]/g, (letter) => LOOK_ALIKES[letter] ?? letter));
      return [isbn, isbn.slice(0, 13), isbn.slice(0, 10)];
    }),
    ...Array.from(text.matchAll(DIGIT_RUN), ([run]) => {
      const digits = cleanIsbn(run);
      return Array.from(digits, (_, start) => digits.slice(start, start + 13)).filter(
        (window) => window.length === 13,
      );
    }),
    ...Array.from(text.matchAll(GROUPED_ISBN10), ([, group = ""]) =>
      [cleanIsbn(group)].filter(hasTen),
    ),
  ];
  return candidates.flat().find(isValidIsbn) ?? null;
}

function hasTen(isbn: string): boolean {
  return isbn.length === 10;
}
