import type { TFunction } from "i18next";

import { dayOrNull, isRecord, listOf, numberFrom } from "@/backend/readers";
import { roundPercent } from "@/library/progressRules";
import type { IsoDay } from "@/ui/days";

/** How a part of a book can be named, in the order in which the names are offered. */
export const SECTION_LABEL_KINDS = [
  "chapters",
  "part",
  "pages",
  "prologue",
  "epilogue",
  "section",
] as const;
export type SectionLabelKind = (typeof SECTION_LABEL_KINDS)[number];

export interface SectionLabel {
  labelKind: SectionLabelKind;
  labelFrom: number | null;
  /** For ranges alone. */
  labelTo: number | null;
}

/** A part of a book that a club reads by a certain day. It begins where the one before it ends. */
export interface ScheduleSection extends SectionLabel {
  id: string;
  /** Where it ends, in percent of the book. */
  throughPercent: number;
  dueOn: IsoDay | null;
}

export const SCHEDULE_MAX_SECTIONS = 52;

/** What to select of a schedule's sections so that `parseSections` can read them. */
export const SECTION_COLUMNS = `id,labelKind:label_kind,labelFrom:label_from,labelTo:label_to,
  throughPercent:through_percent,dueOn:due_on`;

/** The readable sections of a reply, in the order of the book. */
export function parseSections(value: unknown): ScheduleSection[] {
  return listOf(value, parseSection).sort((a, b) => a.throughPercent - b.throughPercent);
}

function parseSection(value: unknown): ScheduleSection | null {
  if (!isRecord(value) || typeof value.id !== "string") return null;
  const labelKind = SECTION_LABEL_KINDS.find((kind) => kind === value.labelKind);
  const throughPercent = numberFrom(value.throughPercent);
  if (!labelKind || throughPercent === null) return null;
  if (throughPercent <= 0 || throughPercent > 100) return null;

  return {
    id: value.id,
    labelKind,
    labelFrom: wholeOrNull(value.labelFrom),
    labelTo: wholeOrNull(value.labelTo),
    throughPercent,
    dueOn: dayOrNull(value.dueOn),
  };
}

function wholeOrNull(value: unknown): number | null {
  return typeof value === "number" && Number.isInteger(value) ? value : null;
}

/** "Chapters 3–7", "Page 12", "Prologue". */
export function formatSectionLabel(label: SectionLabel, t: TFunction): string {
  const { labelKind: kind, labelFrom: from, labelTo: to } = label;
  switch (kind) {
    case "chapters":
    case "pages": {
      const single = kind === "chapters" ? "chapter" : "page";
      return from === to
        ? t(`readingSchedule.label.${single}`, { number: from })
        : t(`readingSchedule.label.${kind}`, { from, to });
    }
    case "part":
    case "section":
      return t(`readingSchedule.label.${kind}`, { number: from });
    default:
      return t(`readingSchedule.label.${kind}`);
  }
}

/** Whether a name of this kind has numbers: from and to, a single one, or none. */
export function labelNumbers(kind: SectionLabelKind): "range" | "single" | "none" {
  if (kind === "chapters" || kind === "pages") return "range";
  return kind === "part" || kind === "section" ? "single" : "none";
}

const HIGHEST_NUMBERS = { chapters: 9999, pages: 99999, part: 999, section: 999 };

export function isValidSectionLabel({ labelKind, labelFrom, labelTo }: SectionLabel): boolean {
  if (labelKind === "prologue" || labelKind === "epilogue") {
    return labelFrom === null && labelTo === null;
  }
  const highest = HIGHEST_NUMBERS[labelKind];
  const isNumber = (value: number | null, lowest: number) =>
    value !== null && Number.isInteger(value) && value >= lowest && value <= highest;
  if (!isNumber(labelFrom, 1)) return false;
  return labelNumbers(labelKind) === "single"
    ? labelTo === null
    : isNumber(labelTo, labelFrom ?? 1);
}

export interface ScheduleProblem {
  problem: "tooMany" | "invalidLabel" | "badOrder" | "badDates" | "mustReachEnd";
  /** The section at fault; null when it is their number. */
  index: number | null;
}

/** The first thing that is wrong with a schedule, or null. Without sections nothing is. */
export function validateSchedule(
  sections: readonly Omit<ScheduleSection, "id">[],
): ScheduleProblem | null {
  if (sections.length > SCHEDULE_MAX_SECTIONS) return { problem: "tooMany", index: null };
  let lastEnd = 0;
  let lastDay: IsoDay | null = null;
  for (const [index, section] of sections.entries()) {
    const end = roundPercent(section.throughPercent);
    if (!isValidSectionLabel(section)) return { problem: "invalidLabel", index };
    if (!(end > lastEnd && end <= 100)) return { problem: "badOrder", index };
    if (section.dueOn && lastDay && section.dueOn < lastDay) return { problem: "badDates", index };
    lastEnd = end;
    lastDay = section.dueOn ?? lastDay;
  }
  const index = sections.length - 1;
  return index >= 0 && lastEnd !== 100 ? { problem: "mustReachEnd", index } : null;
}
