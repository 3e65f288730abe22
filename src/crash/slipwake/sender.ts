/*
 * Uploads the queue in batches and spaces out the attempts after failures. A flush first looks at
 * the stored backoff, then at the queue, then asks isReady, and only then sends. Reports leave the
 * queue after send has completed, so a failure keeps them for the next attempt. The backoff lives
 * in the storage, so a new sender over the same storage goes on with it.
 */
import { readQueue, removeFromQueue } from "./queue";
import { attempt } from "./report";
import { type CrashReport, isRecord, LIMITS } from "./schema";
import type { CrashStorage } from "./storage";

const BACKOFF_KEY = "slipwake.backoff.v1";
const FIRST_DELAY_MS = 30_000;
const LONGEST_DELAY_MS = 6 * 60 * 60 * 1000;
/**
 * One batch can hold a full queue; the further rounds take reports that came in during the upload.
 */
const MAX_BATCHES = 3;

export type FlushResult =
  | { status: "sent"; count: number }
  | { status: "empty" | "not-ready" }
  | { status: "waiting" | "failed"; retryAt: number };

export interface SenderOptions {
  /** Completes when the backend has accepted the reports. */
  send: (reports: CrashReport[]) => Promise<void>;
  now?: () => number;
  timeoutMs?: number;
  isReady?: () => Promise<boolean>;
}

interface Backoff {
  /** Failed uploads in a row. */
  failures: number;
  retryAt: number;
}

export function createSender(
  storage: CrashStorage,
  { send, now = Date.now, timeoutMs = 15_000, isReady }: SenderOptions,
) {
  // The upload in progress, shared by the flushes that come during it.
  let running: Promise<FlushResult> | null = null;

  async function upload(): Promise<FlushResult> {
    const { failures, retryAt } = readBackoff(storage);
    if (retryAt > now()) return { status: "waiting", retryAt };
    if (readQueue(storage).length === 0) return { status: "empty" };
    // A rejected isReady counts as not ready, and leaves the backoff as it is.
    const isAllowed = !isReady || (await isReady().catch(() => false));
    if (!isAllowed) return { status: "not-ready" };

    let count = 0;
    try {
      for (let batches = 0; batches < MAX_BATCHES; batches++) {
        // Read afresh each time: the reader may have switched reports off meanwhile.
        const batch = readQueue(storage).slice(0, LIMITS.batch);
        if (batch.length === 0) break;
        // Starting from a resolved promise turns a send that throws at once into a rejection. A
        // timeout doesn't stop send itself, so a report may go out again later under the same id.
        await withTimeout(Promise.resolve(batch).then(send), timeoutMs);
        removeFromQueue(
          storage,
          batch.map(({ id }) => id),
        );
        count += batch.length;
      }
    } catch {
      // Batches sent earlier in this run are already out of the queue and stay out.
      return backOff(failures + 1);
    }
    attempt(() => storage.removeItem(BACKOFF_KEY));
    return { status: "sent", count };
  }

  function backOff(failures: number): FlushResult {
    const backoff: Backoff = { failures, retryAt: now() + backoffDelayMs(failures) };
    attempt(() => storage.setItem(BACKOFF_KEY, JSON.stringify(backoff)));
    return { status: "failed", retryAt: backoff.retryAt };
  }

  return {
    /** Uploads what waits; a call during an upload gets that upload's result. */
    flush(): Promise<FlushResult> {
      // finally runs its callback later, never during this statement, so running is set before it
      // is cleared.
      running ??= upload()
        .catch((): FlushResult => ({ status: "failed", retryAt: Date.now() + FIRST_DELAY_MS }))
        .finally(() => (running = null));
      return running;
    },
  };
}

/** 30 seconds after the first failure, doubled by each further one, up to 6 hours. */
export function backoffDelayMs(failures: number): number {
  if (failures <= 0) return 0;
  // Three failures give 30,000 * 2 ** 2 = 120,000 ms; from the eleventh on, the upper limit holds.
  return Math.min(LONGEST_DELAY_MS, FIRST_DELAY_MS * 2 ** Math.min(failures - 1, 20));
}

/**
 * Missing or damaged content counts as no failures, so the next flush may send at once.
 */
function readBackoff(storage: CrashStorage): Backoff {
  const stored: unknown = attempt(
    () => JSON.parse(storage.getItem(BACKOFF_KEY) ?? "null") as unknown,
  );
  if (isRecord(stored)) {
    const { failures, retryAt } = stored;
    if (typeof failures === "number" && typeof retryAt === "number" && failures >= 0) {
      return { failures, retryAt };
    }
  }
  return { failures: 0, retryAt: 0 };
}

async function withTimeout(work: Promise<void>, timeoutMs: number): Promise<void> {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const timeout = new Promise<never>((_resolve, reject) => {
    const message = `Crash report upload timed out after ${timeoutMs} ms`;
    timer = setTimeout(() => reject(new Error(message)), timeoutMs);
  });
  // Without clearing, the timer would stay pending after send has settled.
  await Promise.race([work, timeout]).finally(() => clearTimeout(timer));
}
