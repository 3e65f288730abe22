import { callRpc, requireUserId } from "@/backend/calls";
import i18n from "@/backend/i18n";
import { isRecord } from "@/backend/readers";

import type { ExportArea, GatheredExport } from "./exportAreas";

const PAGE_SIZE = 500;

/** Reads one area after the other. `onProgress` learns how many rows there are so far. */
export async function gatherExport(
  areas: readonly ExportArea[],
  onProgress?: (rowCount: number) => void,
): Promise<GatheredExport> {
  const gathered: GatheredExport = {};
  let rowCount = 0;
  try {
    const readerId = await requireUserId();
    for (const area of areas) {
      const rows: unknown[] = (gathered[area] = []);
      let after: string | undefined;
      do {
        const page = await readPage(area, after);
        // Somebody else may have signed in on this device since.
        if ((await requireUserId()) !== readerId) throw new Error("The reader has changed.");
        for (const row of page.rows) rows.push(row);
        rowCount += page.rows.length;
        onProgress?.(rowCount);
        after = page.next;
      } while (after);
    }
  } catch (cause) {
    throw new Error(i18n.t("imports.export.errors.gather"), { cause });
  }
  return gathered;
}

async function readPage(area: ExportArea, after: string | undefined) {
  const reply: unknown = await callRpc("get_my_export_page", {
    p_area: area,
    p_after: after,
    p_limit: PAGE_SIZE,
  });
  const { rows, next } = isRecord(reply) ? reply : {};
  return {
    rows: Array.isArray(rows) ? (rows as unknown[]) : [],
    next: typeof next === "string" ? next : undefined,
  };
}
