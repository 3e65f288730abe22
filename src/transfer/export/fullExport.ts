import { isRecord } from "@/backend/readers";

import { DOCUMENT_KEYS, EXPORT_AREAS, type GatheredExport } from "./exportAreas";

export const EXPORT_SCHEMA_VERSION = 1;

/** Everything as it came from the backend, as one JSON document. */
export function buildFullExport(gathered: GatheredExport, exportedAt: string): string {
  const areas = EXPORT_AREAS.map((area) => {
    const rows = (gathered[area] ?? []).filter(isRecord);
    return [DOCUMENT_KEYS[area], area === "profile" ? (rows[0] ?? null) : rows] as const;
  });
  const document = {
    schemaVersion: EXPORT_SCHEMA_VERSION,
    app: "Quillmere",
    exportedAt,
    ...Object.fromEntries(areas),
  };
  return JSON.stringify(document, null, 2);
}
