import { attempt } from "./report";
import { type CrashReport, LIMITS, parseCrashReport } from "./schema";
import type { CrashStorage } from "./storage";

const QUEUE_KEY = "slipwake.queue.v1";

/** Throws when the store can't be read: what waits there must not be written over. */
function loadQueue(storage: CrashStorage): CrashReport[] {
  const stored = storage.getItem(QUEUE_KEY);
  const entries: unknown = stored && attempt(() => JSON.parse(stored) as unknown);
  if (!Array.isArray(entries)) return [];
  return entries.map(parseCrashReport).filter((report) => report !== null);
}

function saveQueue(storage: CrashStorage, reports: CrashReport[]): void {
  if (reports.length === 0) storage.removeItem(QUEUE_KEY);
  else storage.setItem(QUEUE_KEY, JSON.stringify(reports));
}

/** The waiting reports, oldest first. */
export function readQueue(storage: CrashStorage): CrashReport[] {
  return attempt(() => loadQueue(storage)) ?? [];
}

/** Adds a report. When there are too many, the oldest one goes, fatal ones last. */
export function enqueue(storage: CrashStorage, report: CrashReport): void {
  const reports = loadQueue(storage).filter(({ id }) => id !== report.id);
  reports.push(report);
  while (reports.length > LIMITS.queue) {
    const oldest = reports.findIndex((waiting) => !waiting.is_fatal);
    reports.splice(Math.max(0, oldest), 1);
  }
  saveQueue(storage, reports);
}

export function removeFromQueue(storage: CrashStorage, ids: readonly string[]): void {
  attempt(() => {
    const reports = loadQueue(storage);
    const left = reports.filter(({ id }) => !ids.includes(id));
    if (left.length < reports.length) saveQueue(storage, left);
  });
}

export function clearQueue(storage: CrashStorage): void {
  attempt(() => saveQueue(storage, []));
}
