import { randomUUID } from "node:crypto";
import { linkSync, mkdirSync, readdirSync, readFileSync, rmSync, writeFileSync } from "node:fs";
import { join } from "node:path";

const locks = join(__dirname, "../.local/locks");

/**
 * Takes the lock until it is released or this process ends, in whatever way. Returns the number of
 * the process that holds it, if any.
 *
 * A lock is a folder of numbered turns, of which the last one counts. Who finds it left behind takes
 * the next turn, and since no number is given twice, only one of several gets it.
 */
export function takeLock(name: string): number | null {
  const folder = join(locks, name);
  const draft = join(folder, randomUUID());
  mkdirSync(folder, { recursive: true });
  writeFileSync(draft, `${process.pid} ${startOf(process.pid)}`);
  try {
    for (;;) {
      const last = lastTurn(folder);
      const owner = readOwner(join(folder, String(last)));
      if (owner !== null) return owner;
      // Others may have been here since the last turn was read.
      if (takeTurn(draft, folder, last + 1) && lastTurn(folder) === last + 1) {
        for (const turn of listTurns(folder)) {
          if (turn <= last) rmSync(join(folder, String(turn)), { force: true });
        }
        return null;
      }
    }
  } finally {
    rmSync(draft, { force: true });
  }
}

/** Only for its holder. */
export function releaseLock(name: string): void {
  const folder = join(locks, name);
  writeFileSync(join(folder, String(lastTurn(folder))), "");
}

/** A link appears with its whole text, or not at all where there is one already. */
function takeTurn(draft: string, folder: string, turn: number): boolean {
  try {
    linkSync(draft, join(folder, String(turn)));
    return true;
  } catch (error) {
    if ((error as { code?: string }).code === "EEXIST") return false;
    throw error;
  }
}

function lastTurn(folder: string): number {
  return Math.max(0, ...listTurns(folder));
}

function listTurns(folder: string): number[] {
  return readdirSync(folder)
    .filter((name) => /^\d+$/.test(name))
    .map(Number);
}

function readOwner(file: string): number | null {
  const [pid, start] = readText(file).split(" ");
  const isOwn = Number(pid) === process.pid;
  return start && !isOwn && startOf(Number(pid)) === start ? Number(pid) : null;
}

/** Tells a process from a later one with its number: containers deal the same ones each time. */
function startOf(pid: number): string | null {
  if (process.platform === "linux") {
    // The name before it, in brackets, may hold spaces.
    const [state, ...fields] = readText(`/proc/${pid}/stat`).split(") ").at(-1)?.split(" ") ?? [];
    return state === "Z" ? null : (fields[18] ?? null);
  }
  try {
    process.kill(pid, 0);
    return "running";
  } catch (error) {
    return (error as { code?: string }).code === "EPERM" ? "running" : null;
  }
}

function readText(file: string): string {
  try {
    return readFileSync(file, "utf8");
  } catch {
    return "";
  }
}
