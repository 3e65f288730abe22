import { useLayoutEffect, useRef } from "react";

/** Longer than the two presses of a double tap are apart. */
export const DOUBLE_TAP_MS = 400;

/**
 * Tells whether something was shown only just now. The tap that brought it can't answer it: its second half
 * comes too soon.
 */
export function useJustShown(shown: string | null): () => boolean {
  const shownAt = useRef(-Infinity);
  useLayoutEffect(() => {
    if (shown !== null) shownAt.current = performance.now();
  }, [shown]);
  return () => performance.now() - shownAt.current < DOUBLE_TAP_MS;
}
