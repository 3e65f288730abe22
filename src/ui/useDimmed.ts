import { useDebounced } from "./hooks";

/** Whether something shows that it is off. While something is saved for a moment, a whole page would flicker. */
export function useDimmed(isOff: boolean, afterMs = 200): boolean {
  return useDebounced(isOff, afterMs) && isOff;
}
