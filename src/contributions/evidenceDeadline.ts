/** The reasons with which a run ends early. They are codes, as the backend's refusals are. */
export type StopReason = "cover_operation_timeout" | "cover_operation_cancelled";

/**
 * Runs something for at most so many milliseconds, or until the caller's signal fires. It then fails at
 * once with the reason, and the signal that the operation was given stops what is still on its way.
 */
export function runEvidenceDeadline<Result>(
  operation: (signal: AbortSignal) => Promise<Result>,
  ms: number,
  callerSignal?: AbortSignal,
): Promise<Result> {
  const controller = new AbortController();
  let timer: ReturnType<typeof setTimeout> | undefined;
  let cancel = () => {};

  return new Promise<Result>((resolve, reject) => {
    const stop = (code: StopReason) => {
      const reason = new Error(code);
      reject(reason);
      controller.abort(reason);
    };
    cancel = () => stop("cover_operation_cancelled");
    if (callerSignal?.aborted) return cancel();
    callerSignal?.addEventListener("abort", cancel);
    timer = setTimeout(() => stop("cover_operation_timeout"), ms);
    operation(controller.signal).then(resolve, reject);
  }).finally(() => {
    clearTimeout(timer);
    callerSignal?.removeEventListener("abort", cancel);
  });
}

/** Between two steps: nobody waits for what follows. */
export function stopIfCancelled(signal: AbortSignal): void {
  if (signal.aborted) throw new Error("cover_operation_cancelled" satisfies StopReason);
}
