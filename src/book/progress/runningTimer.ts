import { useEffect, useState } from "react";

import { isRecord, parseJson } from "@/backend/readers";
import { createSetting, useStore } from "@/backend/store";
import { cutText } from "@/backend/text";

const TITLE_LIMIT = 200;
const SECOND_MS = 1000;

/** The app times one book at a time. */
export interface RunningTimer {
  workId: string;
  startedAt: string;
  /** As the book's page showed it. */
  title?: string;
  /** Earlier versions didn't note it. */
  readerId?: string;
}

export function parseRunningTimer(stored: string): RunningTimer | null {
  const timer = parseJson(stored);
  if (!isRecord(timer)) return null;

  const { workId, startedAt, title, readerId } = timer;
  if (typeof workId !== "string" || workId === "") return null;
  if (typeof startedAt !== "string" || Number.isNaN(Date.parse(startedAt))) return null;
  const hasTitle = typeof title === "string" && title !== "";
  return {
    workId,
    startedAt,
    ...(hasTitle && { title: cutText(title, TITLE_LIMIT) }),
    ...(typeof readerId === "string" && { readerId }),
  };
}

/** Kept on the phone, so that the time runs on while the app is closed. */
export const runningTimer = createSetting<RunningTimer | null>(
  "quillmere.reading.timer",
  parseRunningTimer,
  null,
);

export function startRunningTimer(
  { readerId, workId, title }: { readerId: string; workId: string; title: string },
  startedAt = new Date(),
): void {
  runningTimer.set({
    workId,
    startedAt: startedAt.toISOString(),
    ...(title && { title }),
    readerId,
  });
}

/** The milliseconds since the start; none while a clock that was set back hasn't reached it. */
export function elapsedMs(startedAt: string, now: number): number {
  return Math.max(now - Date.parse(startedAt), 0);
}

/** "1:05", and "1:02:05" from one hour on. */
export function toClock(ms: number): string {
  const seconds = Math.floor(ms / SECOND_MS);
  const hours = Math.floor(seconds / 3600);
  const minutes = Math.floor(seconds / 60) % 60;
  const pad = (part: number) => String(part).padStart(2, "0");
  return hours > 0
    ? `${hours}:${pad(minutes)}:${pad(seconds % 60)}`
    : `${minutes}:${pad(seconds % 60)}`;
}

/** The running timer with its time so far; with a work id only when it times that book. */
export function useRunningTimer(workId?: string): (RunningTimer & { elapsed: number }) | null {
  const stored = useStore(runningTimer);
  const timer = stored && (workId === undefined || stored.workId === workId) ? stored : null;
  const [now, setNow] = useState(Date.now);

  // Each clock turns with the timer's own seconds, so that two on one screen never differ.
  useEffect(() => {
    if (!timer) return;
    const untilNextSecond = SECOND_MS - (elapsedMs(timer.startedAt, Date.now()) % SECOND_MS);
    const tick = setTimeout(() => setNow(Date.now()), untilNextSecond);
    return () => clearTimeout(tick);
  }, [timer, now]);

  return timer && { ...timer, elapsed: elapsedMs(timer.startedAt, now) };
}
