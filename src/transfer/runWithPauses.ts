/** About one frame of the screen. */
const WORK_MS = 12;

/** Does long work step by step, with pauses in which the page can move. */
export async function runWithPauses<Result>(steps: Iterator<undefined, Result>): Promise<Result> {
  let pausedAt = performance.now();
  for (;;) {
    const step = steps.next();
    if (step.done) return step.value;
    if (performance.now() - pausedAt < WORK_MS) continue;
    await new Promise((resolve) => setTimeout(resolve));
    pausedAt = performance.now();
  }
}
