// Checked reading of what comes from the network or the device: nothing here trusts its input.

const UUID = /^[0-9a-f]{8}-[0-9a-f]{4}-[0-9a-f]{4}-[0-9a-f]{4}-[0-9a-f]{12}$/i;
const ISO_DAY = /^\d{4}-\d{2}-\d{2}$/;

/** What a JSON text holds; null when it is none. */
export function parseJson(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch {
    return null;
  }
}

export function isRecord(value: unknown): value is Record<string, unknown> {
  return typeof value === "object" && value !== null && !Array.isArray(value);
}

export function textOrNull(value: unknown): string | null {
  return typeof value === "string" ? value : null;
}

/** The trimmed text, or null when nothing is left of it. */
export function nonEmptyText(value: unknown): string | null {
  return textOrNull(value)?.trim() || null;
}

/** A number, also one sent as text (as Postgres sends its largest); null for anything else. */
export function numberFrom(value: unknown): number | null {
  const number = typeof value === "string" && value.trim() !== "" ? Number(value) : value;
  return typeof number === "number" && Number.isFinite(number) ? number : null;
}

/** A whole number from 0 up, or null. */
export function wholeCount(value: unknown): number | null {
  const number = numberFrom(value);
  return number !== null && Number.isSafeInteger(number) && number >= 0 ? number : null;
}

/** A number as the nearest whole count; 0 for anything else. */
export function toCount(value: unknown): number {
  return typeof value === "number" && Number.isFinite(value) ? Math.max(0, Math.round(value)) : 0;
}

export function isUuid(value: unknown): value is string {
  return typeof value === "string" && UUID.test(value);
}

/** Whether the text is a day of the calendar: "2024-02-30" is none. */
export function isIsoDay(value: unknown): value is string {
  if (typeof value !== "string" || !ISO_DAY.test(value)) return false;
  const date = new Date(`${value}T00:00:00Z`);
  return !Number.isNaN(date.getTime()) && date.toISOString().startsWith(value);
}

export function dayOrNull(value: unknown): string | null {
  return isIsoDay(value) ? value : null;
}

/** The readable items of a list; what `read` answers with null is left out. */
export function listOf<Item>(value: unknown, read: (item: unknown) => Item | null): Item[] {
  if (!Array.isArray(value)) return [];
  return value.map(read).filter((item): item is Item => item !== null);
}

/** Whether the record has these keys and no others. */
export function exactKeys(record: Record<string, unknown>, keys: readonly string[]): boolean {
  return Object.keys(record).length === keys.length && keys.every((key) => key in record);
}
