/** Long enough for a page to be drawn. */
const FRESH_MS = 5000;

/** Something to read that a page needs first, and that can be asked for before the page is there. */
export function createAhead<Data>(load: () => Promise<Data>) {
  let started: { at: number; data: Promise<Data> } | null = null;

  return {
    start(): void {
      const data = load();
      // Nobody may ever ask for it.
      data.catch(() => undefined);
      started = { at: Date.now(), data };
    },

    /** What is on its way already, once, or an answer of its own. */
    read(): Promise<Data> {
      const last = started;
      started = null;
      return last && Date.now() - last.at < FRESH_MS ? last.data.catch(load) : load();
    },
  };
}
