// Faults that an admin sets off to see crash reporting work from end to end.

export function crashApp(): void {
  setTimeout(() => {
    throw new Error("Test crash from Settings > Crash reports");
  }, 0);
}

export function rejectPromise(): void {
  void Promise.reject(new Error("Test unhandled promise rejection from Settings > Crash reports"));
}

let isNextRenderBroken = false;

export function breakNextRender(): void {
  isNextRenderBroken = true;
}

/** Fails once after `breakNextRender`. */
export function throwIfBroken(): void {
  if (!isNextRenderBroken) return;
  isNextRenderBroken = false;
  throw new Error("Test screen error from Settings > Crash reports");
}
