import type { ReportSource } from "./schema";

type Report = (error: unknown, options: { isFatal?: boolean; source: ReportSource }) => boolean;
type ErrorHandler = (error: unknown, isFatal?: boolean) => void;

/** What installing the hooks achieved. */
export interface GlobalHandlerStatus {
  errorHandler: boolean;
  promiseRejections: boolean;
}

/** What the phone's script engine and a browser offer of hooks. */
interface HookTarget {
  __slipwakeInstalled?: GlobalHandlerStatus;
  __DEV__?: boolean;
  RN$useAlwaysAvailableJSErrorHandling?: boolean;
  ErrorUtils?: {
    getGlobalHandler: () => ErrorHandler | undefined;
    setGlobalHandler: (handler: ErrorHandler) => void;
  };
  HermesInternal?: {
    hasPromise?: () => boolean;
    enablePromiseRejectionTracker?: (options: {
      allRejections: boolean;
      onUnhandled: (id: number, reason: unknown) => void;
      onHandled: (id: number) => void;
    }) => void;
  };
  addEventListener?: (type: string, listener: (event: BrowserEvent) => void) => void;
  document?: unknown;
}

interface BrowserEvent {
  /** Missing when a script of another origin failed; the message is all there is then. */
  error?: unknown;
  message?: string;
  reason?: unknown;
}

/** Once for the process: whoever comes first gets the reports. */
export function installGlobalHandlers(target: HookTarget, report: Report): GlobalHandlerStatus {
  target.__slipwakeInstalled ??= {
    errorHandler: hookErrors(target, report),
    promiseRejections: !target.__DEV__ && hookRejections(target, report),
  };
  return target.__slipwakeInstalled;
}

function isBrowser(target: HookTarget): boolean {
  return target.document !== undefined && target.addEventListener !== undefined;
}

function hookErrors(target: HookTarget, report: Report): boolean {
  // The bundle brings its own error hook into a browser too, where nothing ever calls it.
  if (isBrowser(target)) {
    target.addEventListener?.("error", ({ error, message }) =>
      report(error ?? message, { source: "global" }),
    );
    return true;
  }
  const hook = target.ErrorUtils;
  if (!hook) return false;

  const flag = "RN$useAlwaysAvailableJSErrorHandling";
  if (target.__DEV__ && target[flag]) {
    // eslint-disable-next-line no-console -- for whoever develops the app
    console.warn(`slipwake: ${flag} is on, so fatal crashes may not be reported.`);
  }
  const previous = hook.getGlobalHandler();
  hook.setGlobalHandler((error, isFatal) => {
    report(error, { isFatal: isFatal === true, source: "global" });
    if (!previous) throw error;
    previous(error, isFatal);
  });
  return true;
}

function hookRejections(target: HookTarget, report: Report): boolean {
  const engine = target.HermesInternal;
  if (engine?.hasPromise?.() && engine.enablePromiseRejectionTracker) {
    engine.enablePromiseRejectionTracker({
      allRejections: true,
      onUnhandled: (_id, reason) => report(reason, { source: "promise" }),
      onHandled: () => undefined,
    });
    return true;
  }
  if (!isBrowser(target)) return false;
  target.addEventListener?.("unhandledrejection", ({ reason }) =>
    report(reason, { source: "promise" }),
  );
  return true;
}
