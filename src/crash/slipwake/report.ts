/*
 * Turns whatever was thrown into a report within the schema's limits. buildReport lets
 * describeError reduce the value to a name, a message and a stack, then cleans and cuts them and
 * adds the device and route details. Reads that may throw go through attempt, which other modules
 * share.
 */
import { cleanRoute, cleanShortText, cleanStack, cleanText } from "./cleaning";
import {
  type Breadcrumb,
  type CrashDevice,
  type CrashReport,
  isPlatform,
  LIMITS,
  type ReportSource,
  SCHEMA_VERSION,
} from "./schema";

interface DescribedError {
  name: string;
  message: string;
  stack: string | null;
}

interface ReportInput {
  error: unknown;
  isFatal: boolean;
  source: ReportSource;
  id: string;
  installId: string;
  occurredAt: Date;
  route: string | null;
  breadcrumbs: readonly Breadcrumb[];
  device: CrashDevice;
}

/**
 * Empty results are settled here, since the schema refuses them: an empty name becomes "Error", an
 * empty stack null. The negative slice keeps the newest breadcrumbs.
 */
export function buildReport(input: ReportInput): CrashReport {
  const { name, message, stack } = describeError(input.error);
  const { device } = input;
  return {
    schema_version: SCHEMA_VERSION,
    id: input.id,
    install_id: input.installId,
    occurred_at: toIsoTime(input.occurredAt),
    source: input.source,
    is_fatal: input.isFatal,
    error_name: cleanText(name, LIMITS.errorName) || "Error",
    message: cleanText(message, LIMITS.message),
    stack: (stack && cleanStack(stack, LIMITS.stack)) || null,
    route: input.route && cleanRoute(input.route),
    breadcrumbs: input.breadcrumbs
      .slice(-LIMITS.breadcrumbs)
      .map(({ route, at }) => ({ route, at })),
    app_version: cleanShortText(device.appVersion, LIMITS.appVersion),
    build_number: cleanShortText(device.buildNumber, LIMITS.buildNumber),
    platform: isPlatform(device.platform) ? device.platform : "other",
    os_version: cleanShortText(device.osVersion, LIMITS.osVersion),
    device_model: cleanShortText(device.deviceModel, LIMITS.deviceModel),
  };
}

/**
 * toISOString throws on an invalid date, so such a moment becomes 1970-01-01T00:00:00.000Z and the
 * report survives.
 */
export function toIsoTime(moment: Date): string {
  return (Number.isNaN(moment.getTime()) ? new Date(0) : moment).toISOString();
}

/** Anything can be thrown, and reading it may throw again. */
export function describeError(error: unknown): DescribedError {
  // Functions take this path too, as their typeof isn't "object".
  if (typeof error !== "object" || error === null) {
    const message = typeof error === "string" ? error : describeValue(error);
    return { name: "NonError", message, stack: null };
  }

  const message = readText(error, "message");
  const stack = readText(error, "stack");
  if (message === null && stack === null) {
    return { name: "NonError", message: describeObject(error), stack };
  }
  // An empty name falls back to "Error", but an empty message stays.
  return { name: readText(error, "name") || "Error", message: message ?? "", stack };
}

function readText(value: object, key: string): string | null {
  const text = attempt(() => (value as Record<string, unknown>)[key]);
  return typeof text === "string" ? text : null;
}

function describeValue(value: unknown): string {
  const kind = value === null ? "null" : typeof value;
  const text = attempt(() => String(value));
  return text === null ? `${kind} thrown` : `${kind} thrown: ${text}`;
}

/**
 * Lists at most ten keys and no values: { code: 1 } gives "Non-error object thrown (keys: code)".
 */
function describeObject(value: object): string {
  const keys = attempt(() => Object.keys(value)) ?? [];
  const listed = keys.length > 0 ? ` (keys: ${keys.slice(0, 10).join(", ")})` : "";
  return `Non-error object thrown${listed}`;
}

/**
 * Null stands for a failure, so a read that itself returns null looks the same. A promise that
 * rejects later isn't caught.
 */
export function attempt<Result>(read: () => Result): Result | null {
  try {
    return read();
  } catch {
    return null;
  }
}
