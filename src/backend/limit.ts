/** What the promise gives, or a failure when that takes longer than `ms` milliseconds. */
export async function withinLimit<Result>(ms: number, work: Promise<Result>): Promise<Result> {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const limit = new Promise<never>((_resolve, reject) => {
    const failure = Object.assign(new Error(`No end within ${ms} ms`), { name: "TimeoutError" });
    timer = setTimeout(() => reject(failure), ms);
  });
  try {
    return await Promise.race([work, limit]);
  } finally {
    clearTimeout(timer);
  }
}

/** The same for work that can be stopped: its signal fires when it fails or takes too long, and with that of its caller. */
export async function runWithinLimit<Result>(
  ms: number,
  run: (signal: AbortSignal) => Promise<Result>,
  caller?: AbortSignal | null,
): Promise<Result> {
  const controller = new AbortController();
  const stop = () => controller.abort();
  if (caller?.aborted) stop();
  caller?.addEventListener("abort", stop);
  try {
    return await withinLimit(ms, run(controller.signal));
  } catch (failure) {
    stop();
    throw failure;
  } finally {
    caller?.removeEventListener("abort", stop);
  }
}
