import type { CrashReport } from "./schema";

const UUID = /[0-9a-f]{8}-[0-9a-f]{4}-[0-9a-f]{4}-[0-9a-f]{4}-[0-9a-f]{12}/gi;

/** The same for messages that differ in ids, numbers and spacing only. */
export function normalizeMessage(message: string): string {
  return message
    .replace(UUID, "<id>")
    .replace(/\d+/g, "<n>")
    .replace(/\s+/g, " ")
    .trim()
    .slice(0, 300);
}

/** The function in which the error was thrown, as far as the stack names it. */
export function topFrameName(stack: string | null | undefined): string {
  for (const line of stack?.split("\n") ?? []) {
    const frame = /^\s*at\s+(.*)$/.exec(line)?.[1];
    if (frame !== undefined) return /^(.*?)\s+\(.*\)\s*$/.exec(frame)?.[1] || "<anonymous>";
    const name = /^([^\s@]*)@\S+$/.exec(line.trim())?.[1];
    if (name !== undefined) return name || "<anonymous>";
  }
  return "";
}

/** Equal for reports of the same fault. */
export function fingerprintKey(report: CrashReport): string {
  return [report.error_name, normalizeMessage(report.message), topFrameName(report.stack)].join(
    "|",
  );
}
