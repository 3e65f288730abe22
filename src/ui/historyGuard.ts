/** Older browsers don't tell which entry of their history is shown. */
export const browserEntries = window.navigation as Navigation | undefined;

/** Answers whether it has stopped the step. */
type Guard = (event: PopStateEvent) => boolean;

const guards = new Set<Guard>();

// Listeners of the window are called in the order in which they came: this one stands before the router's.
window.addEventListener("popstate", (event) => [...guards].some((guard) => guard(event)));

/** Hears of the browser's back and forward buttons first. Gives the function that ends it. */
export function guardHistory(guard: Guard): () => void {
  guards.add(guard);
  return () => void guards.delete(guard);
}
