import { isRecord } from "@/backend/readers";

import type { ExportArea, GatheredExport } from "./exportAreas";
import { toShelfName } from "./goodreadsCells";

type Row = Record<string, unknown>;

/** A text with something in it, just as it stands. */
export function textOf(value: unknown): string | null {
  return typeof value === "string" && value.trim() !== "" ? value : null;
}

export function rowsOf(gathered: GatheredExport, area: ExportArea): Row[] {
  return (gathered[area] ?? []).filter(isRecord);
}

/** The rows of an area by the work that they are about. */
export function groupByWork(gathered: GatheredExport, area: ExportArea): Map<unknown, Row[]> {
  const works = new Map<unknown, Row[]>();
  for (const row of rowsOf(gathered, area)) {
    const rows = works.get(row.workId);
    if (rows) rows.push(row);
    else works.set(row.workId, [row]);
  }
  return works;
}

/** The lists on which each work stands, as names of shelves. */
export function groupListShelves(gathered: GatheredExport): Map<unknown, string[]> {
  const shelves = new Map<unknown, string[]>();
  for (const { name, books } of rowsOf(gathered, "lists")) {
    const listName = textOf(name);
    if (listName === null || !Array.isArray(books)) continue;
    for (const { workId } of books.filter(isRecord)) {
      shelves.set(workId, [...(shelves.get(workId) ?? []), toShelfName(listName)]);
    }
  }
  return shelves;
}
