export interface Bus<Payload extends unknown[]> {
  subscribe: (listener: (...payload: Payload) => void) => () => void;
  notify: (...payload: Payload) => void;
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
