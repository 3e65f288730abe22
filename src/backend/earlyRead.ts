import { countWrites } from "./writes";

/** No longer than pages wait after live news before they read again: what they get then must know of it. */
const MAX_AGE_MS = 400;

/** Reads for a page, or gives it what was begun a moment ago, when its reader was about to open it. */
export function createEarlyRead<Data>(read: () => Promise<Data>) {
  let early: { data: Promise<Data>; begunAt: number; writes: number } | null = null;

  return {
    begin(): void {
      const data = read();
      // Nobody may ever ask for it; whoever does sees the failure.
      data.catch(() => undefined);
      early = { data, begunAt: Date.now(), writes: countWrites() };
    },

    take(): Promise<Data> {
      const begun = early;
      early = null;
      const isFresh =
        begun && Date.now() - begun.begunAt < MAX_AGE_MS && begun.writes === countWrites();
      return isFresh ? begun.data : read();
    },
  };
}
