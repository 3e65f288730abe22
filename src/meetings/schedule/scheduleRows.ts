import { roundPercent } from "@/library/progressRules";
import { addDays, daysUntil, type IsoDay } from "@/ui/days";

import { pageToPercent, percentToPage, sectionStart } from "./places";
import type { SectionDraft } from "./schedules";
import { labelNumbers, SCHEDULE_MAX_SECTIONS, type SectionLabelKind } from "./sections";

/** A section as it stands in the editor, with its numbers as they were typed. */
export interface ScheduleRow {
  key: string;
  /** Null until it is saved. */
  id: string | null;
  labelKind: SectionLabelKind;
  fromText: string;
  toText: string;
  /** A page where the book's length is known, else a percent. */
  endText: string;
  /** NaN while `endText` can't be read. */
  throughPercent: number;
  dueOn: IsoDay | null;
}

let newRowCount = 0;

/** A whole number of up to five digits, or null. */
export function parseWhole(text: string): number | null {
  return /^\s*\d{1,5}\s*$/.test(text) ? Number(text) : null;
}

/** "42", "42.5" or "42,5 %"; NaN for anything else. */
export function parsePercent(text: string): number {
  const [, percent] = /^\s*(\d{1,3}(?:[.,]\d{1,2})?)\s*%?\s*$/.exec(text) ?? [];
  return percent ? Number(percent.replace(",", ".")) : NaN;
}

function toEndText(percent: number, pageCount: number | null): string {
  return String(pageCount ? percentToPage(percent, pageCount) : roundPercent(percent));
}

export function rowsFromSections(
  sections: readonly SectionDraft[],
  pageCount: number | null,
): ScheduleRow[] {
  return sections.map(({ id, labelFrom, labelTo, ...section }) => ({
    key: id ?? `new-${(newRowCount += 1)}`,
    id,
    labelKind: section.labelKind,
    fromText: labelFrom === null ? "" : String(labelFrom),
    toText: labelTo === null ? "" : String(labelTo),
    endText: toEndText(section.throughPercent, pageCount),
    throughPercent: section.throughPercent,
    dueOn: section.dueOn,
  }));
}

export function withEndText(row: ScheduleRow, text: string, pageCount: number | null): ScheduleRow {
  return { ...row, endText: text, throughPercent: readEnd(text, pageCount) };
}

function readEnd(text: string, pageCount: number | null): number {
  if (!pageCount) return parsePercent(text);
  const page = parseWhole(text);
  return page ? pageToPercent(page, pageCount) : NaN;
}

interface PageRange {
  from: number;
  to: number;
}

/** The pages that a row covers, where the book's length is known. */
export function rowPages(
  rows: readonly ScheduleRow[],
  index: number,
  pageCount: number | null,
): PageRange | null {
  if (!pageCount) return null;
  const end = index === rows.length - 1 ? 100 : (rows[index]?.throughPercent ?? NaN);
  const to = percentToPage(end, pageCount);
  const from = index === 0 ? 1 : percentToPage(sectionStart(rows, index), pageCount) + 1;
  return from <= to ? { from, to } : null;
}

/** The row with another kind of name. What was typed for the old one serves as far as it can. */
export function withLabelKind(
  row: ScheduleRow,
  kind: SectionLabelKind,
  pages: PageRange | null,
): ScheduleRow {
  if (kind === "pages" && pages && row.labelKind !== "pages") {
    return { ...row, labelKind: kind, fromText: String(pages.from), toText: String(pages.to) };
  }
  const lacksEnd = labelNumbers(kind) === "range" && row.toText === "";
  return { ...row, labelKind: kind, toText: lacksEnd ? row.fromText : row.toText };
}

export function draftsFromRows(rows: readonly ScheduleRow[]): SectionDraft[] {
  return rows.map(({ id, labelKind, fromText, toText, throughPercent, dueOn }, index) => {
    const numbers = labelNumbers(labelKind);
    return {
      id,
      labelKind,
      labelFrom: numbers === "none" ? null : parseWhole(fromText),
      labelTo: numbers === "range" ? parseWhole(toText) : null,
      // The last section always ends with the book.
      throughPercent: index === rows.length - 1 ? 100 : throughPercent,
      dueOn,
    };
  });
}

const firstSection: SectionDraft = {
  id: null,
  labelKind: "section",
  labelFrom: 1,
  labelTo: null,
  throughPercent: 100,
  dueOn: null,
};

/** One more row at the end, for which the last one gives up its second half. */
export function addRow(rows: readonly ScheduleRow[], pageCount: number | null): ScheduleRow[] {
  const last = rows.at(-1);
  if (!last) return rowsFromSections([firstSection], pageCount);

  const start = sectionStart(rows, rows.length - 1);
  const middle = roundPercent((start + 100) / 2);
  const shortened = {
    ...last,
    ...(!Number.isNaN(middle) && {
      throughPercent: middle,
      endText: toEndText(middle, pageCount),
    }),
  };

  const numbers = labelNumbers(last.labelKind);
  const lastNumber = parseWhole(numbers === "range" ? last.toText : last.fromText);
  const number = numbers === "none" ? rows.length + 1 : lastNumber && lastNumber + 1;
  const [added] = rowsFromSections(
    [
      {
        ...firstSection,
        labelKind: numbers === "none" ? "section" : last.labelKind,
        labelFrom: number,
      },
    ],
    pageCount,
  );
  return [...rows.slice(0, -1), shortened, ...(added ? [added] : [])];
}

/** Sections of the same length, due in equal steps from the first day to the last where both are given. */
export function splitEvenly(
  count: number,
  startDay: IsoDay | null,
  finishDay: IsoDay | null,
): SectionDraft[] {
  const length = Math.min(SCHEDULE_MAX_SECTIONS, Math.max(1, Math.floor(count)));
  const days = startDay && finishDay ? daysUntil(finishDay, startDay) : 0;
  return Array.from({ length }, (_, index) => ({
    ...firstSection,
    labelFrom: index + 1,
    throughPercent: index + 1 === length ? 100 : roundPercent(((index + 1) * 100) / length),
    dueOn:
      startDay && days > 0 ? addDays(startDay, Math.round((days * (index + 1)) / length)) : null,
  }));
}
