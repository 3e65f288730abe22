const RUNS = 15;

/** The median time of several runs in milliseconds. */
export async function medianTime(run: () => PromiseLike<{ error: unknown }>): Promise<number> {
  const times: number[] = [];
  for (let count = 0; count <= RUNS; count++) {
    const startedAt = performance.now();
    const { error } = await run();
    if (error) throw error;
    // The first run only warms up.
    if (count > 0) times.push(performance.now() - startedAt);
  }
  return median(times);
}

export function median(values: number[]): number {
  return [...values].sort((a, b) => a - b)[Math.floor(values.length / 2)] ?? NaN;
}
