import { readFileSync, rmSync, writeFileSync } from "node:fs";

/** Takes the lock until this process ends. Returns the running process that holds it, if any. */
export function takeLock(file: string): number | null {
  try {
    writeFileSync(file, String(process.pid), { flag: "wx" });
    process.on("exit", () => rmSync(file, { force: true }));
    return null;
  } catch (error) {
    if ((error as { code?: string }).code !== "EEXIST") throw error;
  }
  const owner = readOwner(file);
  if (owner !== null) return owner;
  // Left behind by a process that was killed.
  rmSync(file, { force: true });
  return takeLock(file);
}

function readOwner(file: string): number | null {
  try {
    const owner = Number(readFileSync(file, "utf8"));
    process.kill(owner, 0);
    return owner;
  } catch {
    return null;
  }
}
