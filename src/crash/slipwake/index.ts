// Slipwake, the crash-reporting library. It knows nothing of the app, which reaches it only here.
export type { GlobalHandlerStatus } from "./globalHandlers";
export { fingerprintKey, normalizeMessage, topFrameName } from "./grouping";
export { createCrashReporter } from "./reporter";
export { routeFromSegments } from "./routeTrail";
export {
  type Breadcrumb,
  type CrashDevice,
  type CrashReport,
  LIMITS,
  parseCrashReport,
  PLATFORMS,
  SCHEMA_VERSION,
  SOURCES,
} from "./schema";
export type { FlushResult } from "./sender";
export type { CrashStorage } from "./storage";
