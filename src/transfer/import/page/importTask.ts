import { onSignedOut } from "@/account/signOut";
import { createStore } from "@/backend/store";
import { notifySeriesEnd } from "@/backend/writes";

import type { ImportFileRow } from "../importRows";
import { applyImport, getImportErrorText, uploadRows } from "../imports";

/** What takes many requests. It goes on when its page closes. */
export interface ImportTask {
  /** The rows of a file are sent, or the books found for them are added. */
  kind: "sending" | "adding";
  importId: string;
  done: number;
  total: number;
  /** Once it has ended, the page reads how the import stands before it says so. */
  state: "running" | "ended" | "failed";
  error: string | null;
  /** Does the same again. */
  repeat: () => void;
}

export const importTask = createStore<ImportTask | null>(null);

onSignedOut(() => importTask.set(null));

export function sendRows(importId: string, rows: readonly ImportFileRow[]): void {
  const repeat = () => sendRows(importId, rows);
  void runTask({ kind: "sending", importId, total: rows.length, repeat }, (onProgress) =>
    uploadRows(importId, rows, onProgress),
  );
}

export function addBooks(importId: string, total: number): void {
  const repeat = () => addBooks(importId, total);
  void runTask({ kind: "adding", importId, total, repeat }, (onProgress) =>
    applyImport(importId, onProgress),
  );
}

async function runTask(
  about: Pick<ImportTask, "kind" | "importId" | "total" | "repeat">,
  work: (onProgress: (done: number) => void) => Promise<unknown>,
): Promise<void> {
  const last = importTask.get();
  if (last && last.state !== "failed") return;

  let task: ImportTask = { ...about, done: 0, state: "running", error: null };
  importTask.set(task);
  const update = (change: Partial<ImportTask>) => {
    // Not any more when the reader has signed out.
    if (importTask.get() !== task) return;
    task = { ...task, ...change };
    importTask.set(task);
  };
  const onProgress = (done: number) =>
    // The reader may choose further books while those before are added.
    update({ done, total: Math.max(done, task.total) });
  const error = await work(onProgress).then(() => null, getImportErrorText);
  // Before the import's own page hears of it, which then reads for itself.
  notifySeriesEnd();
  update({ state: "ended", error });
}

/** The page knows how the import stands now. Only a failure is kept, to be shown and repeated. */
export function closeTask(task: ImportTask): void {
  if (importTask.get() !== task) return;
  importTask.set(task.error === null ? null : { ...task, state: "failed" });
}
