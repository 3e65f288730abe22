/*
 * Holds the rules of a correction: which fields there are, how typed text becomes a value, which
 * photos prove it and which steps follow from that. The chosen fields drive it all. They decide
 * the photos, the photos decide the steps, and the texts are parsed field by field and compared
 * with the catalog before anything is sent. The functions keep no state and report a bad entry in
 * their result instead of throwing.
 */
import { toBookFormat } from "@/library/formats";

import { parsePageCount } from "../pageCounts";

/** What the catalog says of the reader's own edition, and of the book in every edition. */
export const EDITION_FIELDS = [
  "page_count",
  "publisher",
  "published_year",
  "edition_title",
  "format",
] as const;
export const BOOK_FIELDS = [
  "title",
  "subtitle",
  "authors",
  "first_published_year",
  "description",
  "genres",
] as const;
/** Here readers describe what is wrong instead of typing what it should say. */
const NOTE_FIELDS = ["description", "genres"] as const;

/**
 * The field types are derived from the lists, so a field added there must also get its photos in
 * PHOTOS before the code compiles.
 */
export type EditionField = (typeof EDITION_FIELDS)[number];
export type NoteField = (typeof NOTE_FIELDS)[number];
export type CorrectionField = EditionField | (typeof BOOK_FIELDS)[number];

/**
 * The array is for authors; numbers are for page counts and years.
 */
export type CorrectionValue = string | number | string[];
export type SuggestedValues = Partial<Record<CorrectionField, CorrectionValue>>;
/** What the catalog says now. */
export type CurrentValues = Record<Exclude<CorrectionField, NoteField>, CorrectionValue | null>;
export type CorrectionTexts = Partial<Record<CorrectionField, string>>;

const MAX_YEAR = 2100;
/**
 * Twenty names of 200 characters with 19 line ends come to 4019, which fits the 4200 that the
 * authors' input admits.
 */
const MAX_AUTHORS = 20;
const MAX_AUTHOR_LENGTH = 200;
export const MAX_NOTE_LENGTH = 1000;
/**
 * parseValue looks up a limit here for each field without a case of its own, so a new text field
 * needs an entry.
 */
export const TEXT_LIMITS = {
  publisher: 200,
  edition_title: 300,
  title: 300,
  subtitle: 300,
  description: 1000,
  genres: 1000,
};

/**
 * The order here is the order in which the photos are asked for.
 */
export const CORRECTION_PHOTO_KINDS = ["front", "copyright", "last-page"] as const;
export type CorrectionPhotoKind = (typeof CORRECTION_PHOTO_KINDS)[number];

const COVER_AND_IMPRINT: readonly CorrectionPhotoKind[] = ["front", "copyright"];
/** The pages of a copy that prove a value. */
const PHOTOS: Record<CorrectionField, readonly CorrectionPhotoKind[]> = {
  page_count: ["copyright", "last-page"],
  publisher: COVER_AND_IMPRINT,
  published_year: COVER_AND_IMPRINT,
  edition_title: COVER_AND_IMPRINT,
  format: COVER_AND_IMPRINT,
  title: COVER_AND_IMPRINT,
  subtitle: COVER_AND_IMPRINT,
  authors: COVER_AND_IMPRINT,
  first_published_year: ["copyright"],
  description: [],
  genres: [],
};

export function isEditionField(field: CorrectionField): field is EditionField {
  // Uses some() because includes() on this list would not accept the wider field type.
  return EDITION_FIELDS.some((one) => one === field);
}

export function isNoteField(field: CorrectionField): field is NoteField {
  return NOTE_FIELDS.some((one) => one === field);
}

export function getCorrectionPhotoKinds(fields: readonly CorrectionField[]): CorrectionPhotoKind[] {
  return CORRECTION_PHOTO_KINDS.filter((kind) =>
    fields.some((field) => PHOTOS[field].includes(kind)),
  );
}

/** A value as a reader would type it. */
export function toEntryText(value: CorrectionValue | null): string {
  return Array.isArray(value) ? value.join("\n") : String(value ?? "");
}

export type BuiltCorrection =
  | { values: SuggestedValues }
  | { failure: "empty" }
  | { failure: "invalid" | "unchanged"; field: CorrectionField };

/** What is sent, or the first field that can't be. */
export function buildCorrectionValues(
  fields: readonly CorrectionField[],
  texts: CorrectionTexts,
  current: CurrentValues,
): BuiltCorrection {
  if (fields.length === 0) return { failure: "empty" };
  const values: SuggestedValues = {};
  // Stops at the first field that fails, in the order given, and then returns none of the values.
  for (const field of fields) {
    // A field without text counts as empty, which is refused except for a subtitle.
    const value = parseValue(field, texts[field] ?? "");
    if (value === null) return { failure: "invalid", field };
    // A note describes a problem, so there is no catalog value that it could repeat.
    if (!isNoteField(field) && isSame(value, current[field])) {
      return { failure: "unchanged", field };
    }
    values[field] = value;
  }
  return { values };
}

function parseValue(field: CorrectionField, entry: string): CorrectionValue | null {
  const text = entry.trim();
  switch (field) {
    case "page_count": {
      const count = parsePageCount(text);
      return count === "invalid" ? null : count;
    }
    case "published_year":
    case "first_published_year": {
      // Text that isn't one to five digits becomes 0, which the range then refuses, as it does
      // 2101.
      const year = /^\d{1,5}$/.test(text) ? Number(text) : 0;
      return year >= 1 && year <= MAX_YEAR ? year : null;
    }
    case "format":
      return toBookFormat(entry);
    case "authors":
      return parseAuthors(entry);
    default: {
      // An empty subtitle is a real answer: the book has none.
      const isThere = text !== "" || field === "subtitle";
      return isThere && text.length <= TEXT_LIMITS[field] ? text : null;
    }
  }
}

/**
 * Blank lines are dropped, so "Ann\r\n\r\n Bo " gives "Ann" and "Bo". Too many names or one that
 * is too long refuses the entry as a whole; nothing is cut.
 */
function parseAuthors(entry: string): string[] | null {
  const names = entry
    .split(/\r?\n/)
    .map((name) => name.trim())
    .filter(Boolean);
  const isValid =
    names.length >= 1 &&
    names.length <= MAX_AUTHORS &&
    names.every((name) => name.length <= MAX_AUTHOR_LENGTH);
  return isValid ? names : null;
}

function isSame(value: CorrectionValue, current: CorrectionValue | null): boolean {
  // Two arrays are never equal by ===, so their contents are compared. Order counts: swapping two
  // authors is a change.
  if (Array.isArray(value)) return JSON.stringify(value) === JSON.stringify(current);
  // A missing catalog value equals empty text, so clearing a subtitle that isn't there is
  // "unchanged".
  return value === (current ?? "");
}

export type CorrectionStep =
  | { kind: "pick" | "values" | "check" }
  | { kind: "photo"; photo: CorrectionPhotoKind; number: number; count: number };

export function getCorrectionSteps(fields: readonly CorrectionField[]): CorrectionStep[] {
  const photos = getCorrectionPhotoKinds(fields);
  return [
    { kind: "pick" },
    { kind: "values" },
    ...photos.map((photo, place) => ({
      kind: "photo" as const,
      photo,
      number: place + 1,
      count: photos.length,
    })),
    { kind: "check" },
  ];
}

/** As the reader counts: all photos together are one step. */
export function getStepPosition(step: CorrectionStep, steps: readonly CorrectionStep[]) {
  // The check comes last, so its number is the total: 4 with photos and 3 without.
  const total = steps.some(({ kind }) => kind === "photo") ? 4 : 3;
  const number = { pick: 1, values: 2, photo: 3, check: total }[step.kind];
  return { number, total };
}

/** Whoever comes with a value already goes on with what proves it. */
export function getFirstStepIndex(steps: readonly CorrectionStep[], hasPrefill: boolean): number {
  if (!hasPrefill) return 0;
  const firstPhoto = steps.findIndex(({ kind }) => kind === "photo");
  // Without photos the check, as the last step, is next. For a prefilled page count the first
  // photo is at index 2.
  return firstPhoto < 0 ? steps.length - 1 : firstPhoto;
}
