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
