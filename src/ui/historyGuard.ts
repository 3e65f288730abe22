type Guard = (event: PopStateEvent) => void;

let guard: Guard | null = null;

// Listeners of the window are called in the order in which they came: this one stands before the router's.
window.addEventListener("popstate", (event) => guard?.(event));

/** Hears of the browser's back and forward buttons first. Gives the function that ends it. */
export function guardHistory(next: Guard): () => void {
  guard = next;
  return () => {
    if (guard === next) guard = null;
  };
}
