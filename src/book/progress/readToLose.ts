import { getReadingProgress, type ReadingProgress } from "@/library/progress";
import { getReadingHistory, isOpenRead, type Reading } from "@/library/readings";
import type { ReadingStatus } from "@/library/readingStatus";
import { todayIsoDay } from "@/ui/days";

import { getReadingTime, type ReadingTime, SESSION_MIN_MS, unsavedSessions } from "./readingTime";
import { elapsedMs, runningTimer } from "./runningTimer";

interface Reads {
  history: readonly Reading[];
  status?: ReadingStatus;
  progress?: ReadingProgress | null;
  readingTime?: ReadingTime | null;
}

/** Whether more than a tap of today would go with the present read, or with the one that ended today. */
export function hasReadToLose(
  workId: string,
  { history: [newest], status, ...read }: Reads,
): boolean {
  if (newest && isOpenRead(newest)) return isLogged(workId, read);
  // The read that is just being begun has nothing yet.
  if (status === "reading") return false;
  const endedOn = newest?.finishedOn ?? newest?.stoppedOn;
  return Boolean(newest?.startedOn && endedOn && endedOn >= todayIsoDay());
}

/** The same by what is stored: the page may not know yet what was changed a moment ago, or on another device. */
export async function isReadStoredToLose(workId: string): Promise<boolean> {
  const [history, [progress = null], readingTime] = await Promise.all([
    getReadingHistory(workId),
    getReadingProgress([workId]),
    getReadingTime(workId),
  ]);
  return hasReadToLose(workId, { history, progress, readingTime });
}

/** Whether the open read has progress or reading time, or may have. */
function isLogged(workId: string, { progress, readingTime }: Omit<Reads, "history">): boolean {
  const timer = runningTimer.get();
  return (
    progress === undefined ||
    readingTime === undefined ||
    Boolean(progress?.recordedOn || readingTime?.secondsTotal) ||
    (timer?.workId === workId && elapsedMs(timer.startedAt, Date.now()) >= SESSION_MIN_MS) ||
    unsavedSessions.get().some((session) => session.workId === workId)
  );
}
