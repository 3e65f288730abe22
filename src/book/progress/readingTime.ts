import { addSignOutTask } from "@/account/signOut";
import { callRpc } from "@/backend/calls";
import { OWN_REFUSAL } from "@/backend/errors";
import { isRecord, listOf, parseJson } from "@/backend/readers";
import { createSetting } from "@/backend/store";
import { onReadingStatus } from "@/library/readingStatus";
import { parseDay, todayIsoDay } from "@/ui/days";

import { elapsedMs, runningTimer } from "./runningTimer";

const DAY_MS = 24 * 60 * 60 * 1000;

export const SESSION_MIN_MS = 60 * 1000;
const SESSION_MAX_MS = 8 * 60 * 60 * 1000;

/** The time logged on the present read of a book. */
export interface ReadingTime {
  secondsToday: number;
  secondsTotal: number;
}

/** A timed stretch of reading. */
export interface ReadingSession {
  readerId: string;
  workId: string;
  startedAt: string;
  endedAt: string;
}

/** Sessions that the backend hasn't taken yet, of every reader who has used this phone. */
export const unsavedSessions = createSetting<ReadingSession[]>(
  "quillmere.reading.unsavedSessions",
  (stored) => listOf(parseJson(stored), toSession),
  [],
);

function toSession(value: unknown): ReadingSession | null {
  if (!isRecord(value)) return null;
  const { readerId, workId, startedAt, endedAt } = value;
  if (typeof readerId !== "string" || typeof workId !== "string") return null;
  if (typeof startedAt !== "string" || typeof endedAt !== "string") return null;
  return { readerId, workId, startedAt, endedAt };
}

export function isWorthLogging(ms: number): boolean {
  return ms >= SESSION_MIN_MS && ms <= SESSION_MAX_MS;
}

/** Null when the book isn't being read. */
export async function getReadingTime(workId: string): Promise<ReadingTime | null> {
  const [row] = await callRpc("get_reading_time", {
    p_work_id: workId,
    p_since: parseDay(todayIsoDay()).toISOString(),
  });
  return row ? { secondsToday: row.seconds_since, secondsTotal: row.seconds_total } : null;
}

/** Keeps the session on the phone until the backend has it, whatever happens on the way. */
export async function logReadingSession(session: ReadingSession): Promise<void> {
  keep(session);
  await send(session);
}

/** For as long as this reader is signed in: the timer is theirs, and what it counted isn't lost. */
export function keepTimeOf(readerId: string): () => void {
  const { readerId: ownerId = readerId } = runningTimer.get() ?? {};
  if (ownerId !== readerId) void endTimer(readerId);
  void sendUnsavedSessions(readerId);

  const removers = [
    addSignOutTask(() => endTimer(readerId)),
    onReadingStatus((workIds, status) => {
      if (status === "reading" || !workIds.some(isTimed)) return;
      // Not started: the read is gone, with all that was logged on it.
      if (status === "not_started") runningTimer.set(null);
      else void endTimer(readerId);
    }),
  ];
  return () => removers.forEach((remove) => remove());
}

export function isTimed(workId: string): boolean {
  return runningTimer.get()?.workId === workId;
}

/** Logs what the timer counted. If it was another reader's, that waits until they are back. */
export async function endTimer(readerId: string): Promise<void> {
  const timer = runningTimer.get();
  const now = new Date();
  runningTimer.set(null);
  if (!timer || !isWorthLogging(elapsedMs(timer.startedAt, now.getTime()))) return;

  const { workId, startedAt, readerId: ownerId = readerId } = timer;
  const session = { readerId: ownerId, workId, startedAt, endedAt: now.toISOString() };
  keep(session);
  // What fails goes out again by itself.
  if (ownerId === readerId) await send(session).catch(() => undefined);
}

/**
 * Tries again what failed before, and says whether anything went through. The backend knows a session that
 * it already has by its start.
 */
export async function sendUnsavedSessions(readerId: string): Promise<boolean> {
  const mine = unsavedSessions.get().filter((session) => session.readerId === readerId);
  const isSent = await Promise.all(
    mine.map((session) =>
      send(session).then(
        () => true,
        (error: unknown) => {
          // A refusal may still pass: a phone's clock runs ahead, a finish is taken back.
          const isOld = Date.now() - Date.parse(session.endedAt) > DAY_MS;
          if (isOld && isRefusal(error)) forget(session);
          return false;
        },
      ),
    ),
  );
  return isSent.includes(true);
}

async function send(session: ReadingSession): Promise<void> {
  await callRpc("log_reading_session", {
    p_work_id: session.workId,
    p_started_at: session.startedAt,
    p_ended_at: session.endedAt,
  });
  forget(session);
}

function keep(session: ReadingSession): void {
  unsavedSessions.set([...unsavedSessions.get(), session]);
}

function forget(session: ReadingSession): void {
  unsavedSessions.set(unsavedSessions.get().filter((other) => other !== session));
}

/** The database's own "no", unlike a lost connection. */
function isRefusal(error: unknown): boolean {
  return error instanceof Error && isRecord(error.cause) && error.cause.code === OWN_REFUSAL;
}
