import type { Context } from "./context.ts";
import { Refusal } from "./reply.ts";

const DEADLINE_MS = 10_000;

/** The JSON that an outside service answers with; null when it doesn't have what was asked for. */
export async function askOutside(
  { fetch, settings }: Context,
  address: string,
  headers: Record<string, string> = {},
): Promise<unknown> {
  const project = settings.PROJECT_URL ?? "https://quillmere.example";
  const request = {
    headers: { "user-agent": `Quillmere/0.1 (${project})`, ...headers },
    signal: AbortSignal.timeout(DEADLINE_MS),
  };
  const { host } = new URL(address);
  let code = "source_failed";
  try {
    const response = await fetch(address, request);
    if (response.status === 404) return null;
    if (response.ok) return await response.json();
    console.error(`${host} answered ${response.status}`);
    if (response.status === 429) code = "source_busy";
  } catch (error) {
    const reason = error instanceof Error ? error.name : "";
    if (reason === "TimeoutError") throw new Refusal(504, "source_timeout");
    // Also a body that is no JSON, as busy services send it. The message may name the address, and with it a key.
    console.error(`${host} failed: ${reason}`);
  }
  throw new Refusal(502, code);
}

export function recordOf(value: unknown): Record<string, unknown> {
  const isRecord = typeof value === "object" && value !== null && !Array.isArray(value);
  return isRecord ? (value as Record<string, unknown>) : {};
}

/** The readable items of a list; what `read` answers with null is left out. */
export function listOf<Item>(value: unknown, read: (item: unknown) => Item | null): Item[] {
  if (!Array.isArray(value)) return [];
  return value.map(read).filter((item): item is Item => item !== null);
}

/** The text without its outer spaces, cut to a length that serves every purpose. */
export function textOf(value: unknown, maxLength = 500): string | null {
  if (typeof value !== "string") return null;
  // The database takes neither a zero character nor half of an emoji.
  const text = value.replaceAll("\0", "").trim().slice(0, maxLength);
  return text.replace(/[\uD800-\uDBFF]$/, "").trim() || null;
}

/** The year in a date as publishers write it: "2003", "March 1987", "2016-04-28". */
export function yearOf(value: unknown): number | null {
  const year = /\b(1\d{3}|20\d{2})\b/.exec(String(value ?? ""))?.[0];
  return year ? Number(year) : null;
}
