interface Preload<Data> {
  id: string;
  startedAt: number;
  data: Promise<Data>;
}

/** Loads ahead. A load is handed out once, and only for what was announced with `expect`. */
export function createPreloader<Data>(
  load: (id: string) => Promise<Data>,
  maxAgeMs: number,
  now: () => number = Date.now,
) {
  let preloads: Preload<Data>[] = [];
  let expectedId: string | null = null;
  const isFresh = ({ startedAt }: Preload<Data>) => now() - startedAt < maxAgeMs;

  return {
    preload(id: string): void {
      preloads = preloads.filter(isFresh);
      if (preloads.some((preload) => preload.id === id)) return;
      const data = load(id);
      // Nobody may ever ask for it; whoever does sees the failure.
      data.catch(() => undefined);
      preloads.push({ id, startedAt: now(), data });
    },

    /** The reader is about to turn to this one. */
    expect(id: string): void {
      expectedId = id;
    },

    /** Without the announcement the page was opened in another way, and loads afresh. */
    take(id: string): Promise<Data> | null {
      const found = preloads.find((preload) => preload.id === id && isFresh(preload));
      preloads = preloads.filter((preload) => preload.id !== id);
      if (expectedId !== id) return null;
      expectedId = null;
      return found?.data ?? null;
    },

    clear(): void {
      preloads = [];
      expectedId = null;
    },
  };
}
