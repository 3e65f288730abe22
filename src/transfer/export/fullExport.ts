import { isRecord } from "@/backend/readers";

import { runWithPauses } from "../runWithPauses";
import { DOCUMENT_KEYS, EXPORT_AREAS, type GatheredExport } from "./exportAreas";

export const EXPORT_SCHEMA_VERSION = 1;

/** Everything as it came from the backend, as one JSON document. */
export function buildFullExport(gathered: GatheredExport, exportedAt: string): Promise<string> {
  return runWithPauses(writeInSteps(gathered, exportedAt));
}

/** Row by row: a reader may have tens of thousands, and the page would stand still meanwhile. */
function* writeInSteps(gathered: GatheredExport, exportedAt: string): Generator<undefined, string> {
  const members = [
    `"schemaVersion": ${EXPORT_SCHEMA_VERSION}`,
    `"app": "Quillmere"`,
    `"exportedAt": ${JSON.stringify(exportedAt)}`,
  ];
  for (const area of EXPORT_AREAS) {
    const rows: string[] = [];
    for (const row of (gathered[area] ?? []).filter(isRecord)) {
      rows.push(toIndentedJson(row, area === "profile" ? 1 : 2));
      yield;
    }
    const list = rows.length > 0 ? `[\n    ${rows.join(",\n    ")}\n  ]` : "[]";
    members.push(`"${DOCUMENT_KEYS[area]}": ${area === "profile" ? (rows[0] ?? "null") : list}`);
  }
  return `{\n  ${members.join(",\n  ")}\n}`;
}

/** Line breaks stand only between the members: those of a text are escaped. */
function toIndentedJson(row: object, depth: number): string {
  return JSON.stringify(row, null, 2).replaceAll("\n", `\n${"  ".repeat(depth)}`);
}
