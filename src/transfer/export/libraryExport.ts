import { onSignedOut } from "@/account/signOut";
import { getErrorMessage } from "@/backend/errors";
import i18n from "@/backend/i18n";
import { createStore } from "@/backend/store";
import { todayIsoDay } from "@/ui/days";

import { EXPORT_AREAS, GOODREADS_AREAS } from "./exportAreas";
import { exportFileName, type ExportKind, toCsv } from "./exportFile";
import { buildFullExport } from "./fullExport";
import { gatherExport } from "./gatherExport";
import { goodreadsRows } from "./goodreadsRows";
import { shareTextFile } from "./shareTextFile";

interface ExportState {
  /** The export being made. It goes on when its page closes. */
  running: { kind: ExportKind } | null;
  rowCount: number;
  readyFile: string | null;
  error: string | null;
}

const IDLE: ExportState = { running: null, rowCount: 0, readyFile: null, error: null };

export const libraryExport = createStore(IDLE);

onSignedOut(() => libraryExport.set(IDLE));

/** Makes the file and hands it to the reader, unless another is still being made. */
export async function exportLibrary(kind: ExportKind): Promise<void> {
  if (libraryExport.get().running) return;
  const running = { kind };
  libraryExport.set({ ...IDLE, running });
  const update = (change: Partial<ExportState>) => {
    const state = libraryExport.get();
    // Not any more when the reader has signed out.
    if (state.running === running) libraryExport.set({ ...state, ...change });
  };

  try {
    const readyFile = await makeFile(kind, (rowCount) => update({ rowCount }));
    update({ running: null, readyFile });
  } catch (failure) {
    const error = getErrorMessage(failure, i18n.t("imports.export.errors.gather"));
    update({ running: null, error });
  }
}

async function makeFile(kind: ExportKind, onProgress: (rowCount: number) => void): Promise<string> {
  const isFull = kind === "full";
  const gathered = await gatherExport(isFull ? EXPORT_AREAS : GOODREADS_AREAS, onProgress);
  const fileName = exportFileName(kind, todayIsoDay());
  const text = isFull
    ? await buildFullExport(gathered, new Date().toISOString())
    : toCsv(goodreadsRows(gathered));
  await shareTextFile(fileName, text, isFull ? "application/json" : "text/csv");
  return fileName;
}

/** Forgets how the last export ended. One that is being made goes on. */
export function forgetLastExport(): void {
  if (!libraryExport.get().running) libraryExport.set(IDLE);
}
