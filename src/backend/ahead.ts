import { countWrites } from "./writes";

/** Long enough for a page to be drawn. */
const FRESH_MS = 1000;

/** Something to read that a page needs first, and that can be asked for before the page is there. */
export function createAhead<Data>(load: () => Promise<Data>) {
  let started: { at: number; writes: number; data: Promise<Data> } | null = null;

  return {
    start(): void {
      const data = load();
      // Nobody may ever ask for it.
      data.catch(() => undefined);
      started = { at: Date.now(), writes: countWrites(), data };
    },

    /** What is on its way already, once, or an answer of its own: also after a change on this device. */
    read(): Promise<Data> {
      const last = started;
      started = null;
      const isFresh = last?.writes === countWrites() && Date.now() - last.at < FRESH_MS;
      return isFresh ? last.data.catch(load) : load();
    },
  };
}
