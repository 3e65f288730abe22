import { callRpc } from "@/backend/calls";
import { isRecord, listOf } from "@/backend/readers";
import { createSetting } from "@/backend/store";

const DAY_MS = 24 * 60 * 60 * 1000;

export const SESSION_MIN_MS = 60 * 1000;
const SESSION_MAX_MS = 8 * 60 * 60 * 1000;

/** The time logged on the present read of a book. */
export interface ReadingTime {
  secondsSince: number;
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
  parseSessions,
  [],
);

function parseSessions(stored: string): ReadingSession[] {
  try {
    return listOf(JSON.parse(stored), toSession);
  } catch {
    return [];
  }
}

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
export async function getReadingTime(workId: string, since: Date): Promise<ReadingTime | null> {
  const rows = await callRpc("get_reading_time", {
    p_work_id: workId,
    p_since: since.toISOString(),
  });
  const [row] = rows;
  return row ? { secondsSince: row.seconds_since, secondsTotal: row.seconds_total } : null;
}

/** Keeps the session on the phone until the backend has it, whatever happens on the way. */
export async function logReadingSession(session: ReadingSession): Promise<void> {
  unsavedSessions.set([...unsavedSessions.get(), session]);
  await send(session);
}

/** Tries again what failed before. The backend knows a session that it already has by its start. */
export async function sendUnsavedSessions(readerId: string): Promise<void> {
  const mine = unsavedSessions.get().filter((session) => session.readerId === readerId);
  await Promise.all(
    mine.map((session) =>
      send(session).catch((error: unknown) => {
        // A refusal may still pass: a phone's clock runs ahead, a finish is taken back.
        const isOld = Date.now() - Date.parse(session.endedAt) > DAY_MS;
        if (isOld && isRefusal(error)) forget(session);
      }),
    ),
  );
}

async function send(session: ReadingSession): Promise<void> {
  await callRpc("log_reading_session", {
    p_work_id: session.workId,
    p_started_at: session.startedAt,
    p_ended_at: session.endedAt,
  });
  forget(session);
}

function forget(session: ReadingSession): void {
  unsavedSessions.set(unsavedSessions.get().filter((other) => other !== session));
}

/** The database's own "no", unlike a lost connection. */
function isRefusal(error: unknown): boolean {
  return error instanceof Error && isRecord(error.cause) && error.cause.code === "P0001";
}
