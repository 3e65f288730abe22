export interface Bus<Payload extends unknown[]> {
  subscribe: (listener: (...payload: Payload) => void) => () => void;
  notify: (...payload: Payload) => void;
}

/**
 * For what runs once for all who use it: `start` is called for the first of them, and what that gives back
 * when the last one leaves. Who joins gets the function to leave.
 */
export function createSharedRun(start: () => () => void): () => () => void {
  let userCount = 0;
  let stop = () => {};

  return () => {
    if (userCount === 0) stop = start();
    userCount += 1;
    return () => {
      userCount -= 1;
      if (userCount === 0) stop();
    };
  };
}

/**
 * Tells whoever listens that something changed, in the order in which they subscribed.
 * `export const { subscribe: onListsChanged, notify: notifyListsChanged } = createBus();`
 */
export function createBus<Payload extends unknown[] = []>(): Bus<Payload> {
  const listeners = new Set<{ listener: (...payload: Payload) => void }>();

  return {
    subscribe(listener) {
      // An entry of its own for each subscription, so that one listener may subscribe twice.
      const entry = { listener };
      listeners.add(entry);
      return () => void listeners.delete(entry);
    },
    notify(...payload) {
      for (const { listener } of [...listeners]) listener(...payload);
    },
  };
}
