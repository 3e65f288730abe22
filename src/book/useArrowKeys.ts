/** Phones have no arrow keys to turn pages with. */
export function useArrowKeys(_go: ((direction: "next" | "previous") => void) | null): void {
  // Nothing to listen to.
}
