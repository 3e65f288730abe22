export const SCHEMA_VERSION = 1;

/** Lengths in UTF-16 units, and how many entries and reports are kept. */
export const LIMITS = {
  errorName: 200,
  message: 1000,
  stack: 8000,
  route: 200,
  breadcrumbs: 20,
  appVersion: 50,
  buildNumber: 50,
  osVersion: 50,
  deviceModel: 100,
  queue: 20,
  batch: 20,
} as const;

export const PLATFORMS = ["ios", "android", "web", "other"] as const;
/** Where a report comes from: the global hook, a failed screen, a lost rejection, or the app. */
export const SOURCES = ["global", "render", "promise", "manual"] as const;

export type Platform = (typeof PLATFORMS)[number];
export type ReportSource = (typeof SOURCES)[number];

/** A page that the reader passed through, and when it opened. */
export interface Breadcrumb {
  route: string;
  at: string;
}

/** What is stored on the phone and sent, key for key. */
export interface CrashReport {
  schema_version: typeof SCHEMA_VERSION;
  id: string;
  install_id: string;
  occurred_at: string;
  source: ReportSource;
  is_fatal: boolean;
  error_name: string;
  message: string;
  stack: string | null;
  route: string | null;
  breadcrumbs: Breadcrumb[];
  app_version: string | null;
  build_number: string | null;
  platform: Platform;
  os_version: string | null;
  device_model: string | null;
}

export interface CrashDevice {
  platform: string | null;
  appVersion: string | null;
  buildNumber: string | null;
  osVersion: string | null;
  deviceModel: string | null;
}

const UUID = /^[0-9a-f]{8}-[0-9a-f]{4}-[0-9a-f]{4}-[0-9a-f]{4}-[0-9a-f]{12}$/i;
const ISO_TIME = /^\d{4}-\d{2}-\d{2}T\d{2}:\d{2}:\d{2}(\.\d{1,6})?Z$/;

export function isUuid(value: unknown): value is string {
  return typeof value === "string" && UUID.test(value);
}

export function isPlatform(value: unknown): value is Platform {
  return PLATFORMS.some((platform) => platform === value);
}

function isReportSource(value: unknown): value is ReportSource {
  return SOURCES.some((source) => source === value);
}

function isIsoTime(value: unknown): value is string {
  return typeof value === "string" && ISO_TIME.test(value) && !Number.isNaN(Date.parse(value));
}

function isText(value: unknown, shortest: number, longest: number): value is string {
  return typeof value === "string" && value.length >= shortest && value.length <= longest;
}

function isTextOrNull(longest: number) {
  return (value: unknown) => value === null || isText(value, 1, longest);
}

export function isRecord(value: unknown): value is Record<string, unknown> {
  return typeof value === "object" && value !== null && !Array.isArray(value);
}

type Checks<Shape> = { [Key in keyof Shape]: (value: unknown) => boolean };

const breadcrumbChecks: Checks<Breadcrumb> = {
  route: (value) => isText(value, 1, LIMITS.route),
  at: isIsoTime,
};

const reportChecks: Checks<CrashReport> = {
  schema_version: (value) => value === SCHEMA_VERSION,
  id: isUuid,
  install_id: isUuid,
  occurred_at: isIsoTime,
  source: isReportSource,
  is_fatal: (value) => typeof value === "boolean",
  error_name: (value) => isText(value, 1, LIMITS.errorName),
  message: (value) => isText(value, 0, LIMITS.message),
  stack: isTextOrNull(LIMITS.stack),
  route: isTextOrNull(LIMITS.route),
  breadcrumbs: (value) =>
    Array.isArray(value) &&
    value.length <= LIMITS.breadcrumbs &&
    value.every((entry) => takeChecked(entry, breadcrumbChecks) !== null),
  app_version: isTextOrNull(LIMITS.appVersion),
  build_number: isTextOrNull(LIMITS.buildNumber),
  platform: isPlatform,
  os_version: isTextOrNull(LIMITS.osVersion),
  device_model: isTextOrNull(LIMITS.deviceModel),
};

/** The value with its keys in our order, when it has exactly those and each passes its check. */
function takeChecked<Shape>(value: unknown, checks: Checks<Shape>): Shape | null {
  const keys = Object.keys(checks) as (keyof Shape & string)[];
  if (!isRecord(value) || Object.keys(value).length !== keys.length) return null;
  if (!keys.every((key) => Object.hasOwn(value, key) && checks[key](value[key]))) return null;
  return Object.fromEntries(keys.map((key) => [key, value[key]])) as Shape;
}

/** The report, or null for anything that isn't whole: a damaged one is never mended. */
export function parseCrashReport(value: unknown): CrashReport | null {
  const report = takeChecked(value, reportChecks);
  return (
    report && {
      ...report,
      breadcrumbs: report.breadcrumbs.map(({ route, at }) => ({ route, at })),
    }
  );
}
