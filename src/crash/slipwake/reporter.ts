/*
 * Joins the parts of the library around one storage. A failure passes the switch and the cap on
 * non-fatal reports, is built with the current route trail, and goes into the queue, from which
 * the sender made here later uploads. The closure holds the cap's count, the device and the
 * install id for as long as the reporter lives.
 */
import { type GlobalHandlerStatus, installGlobalHandlers } from "./globalHandlers";
import { getInstallId, randomId } from "./ids";
import { clearQueue, enqueue, readQueue } from "./queue";
import { attempt, buildReport } from "./report";
import { createRouteTrail } from "./routeTrail";
import type { CrashDevice, CrashReport, ReportSource } from "./schema";
import { createSender, type SenderOptions } from "./sender";
import { type CrashStorage, createStorage } from "./storage";

/** A fault that comes again and again tells nothing new after this many reports. */
const MAX_NON_FATAL = 10;

const UNKNOWN_DEVICE: CrashDevice = {
  platform: "other",
  appVersion: null,
  buildNumber: null,
  osVersion: null,
  deviceModel: null,
};

interface CrashReporterOptions {
  getDevice: () => CrashDevice;
  isEnabled?: () => boolean;
  now?: () => Date;
  storage?: CrashStorage;
}

interface ReportOptions {
  isFatal?: boolean;
  source?: ReportSource;
}

/** Turns failures into reports that wait on the device. Nothing here ever throws. */
export function createCrashReporter({
  getDevice,
  isEnabled = () => true,
  now = () => new Date(),
  storage: givenStorage,
}: CrashReporterOptions) {
  const storage = createStorage(givenStorage);
  const trail = createRouteTrail(now);
  let device: CrashDevice | null = null;
  let installId: string | null = null;
  let nonFatalCount = 0;

  /** Whether the report was stored. */
  function report(error: unknown, { isFatal, source = "manual" }: ReportOptions = {}): boolean {
    // Only a plain false switches reporting off; when isEnabled throws, attempt gives null and the
    // report goes on.
    if (attempt(isEnabled) === false) return false;
    if (isFatal !== true && nonFatalCount >= MAX_NON_FATAL) return false;
    // Counted before storing, so a report that fails to be stored uses up a place too.
    if (isFatal !== true) nonFatalCount += 1;

    const stored = attempt(() => {
      installId ??= getInstallId(storage);
      // A failed getDevice leaves null here, so the next report asks again; this one carries
      // UNKNOWN_DEVICE.
      device ??= attempt(getDevice);
      const built = buildReport({
        error,
        isFatal: isFatal === true,
        source,
        id: randomId(),
        installId,
        occurredAt: now(),
        route: trail.current(),
        breadcrumbs: trail.snapshot(),
        device: device ?? UNKNOWN_DEVICE,
      });
      // enqueue throws when the store fails, which ends as false. True means that it finished: a
      // queue full of fatal reports drops a new non-fatal one at once.
      enqueue(storage, built);
      return true;
    });
    return stored === true;
  }

  return {
    report,
    recordRoute: (route: string): void => void attempt(() => trail.record(route)),
    installGlobalHandlers: (target: object = globalThis): GlobalHandlerStatus =>
      installGlobalHandlers(target, report),
    createSender: (options: SenderOptions) => createSender(storage, options),
    getQueued: (): CrashReport[] => readQueue(storage),
    clearQueued: (): void => clearQueue(storage),
  };
}
