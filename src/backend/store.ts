import { useSyncExternalStore } from "react";

import { deviceStore } from "./deviceStore";
import { createBus } from "./events";

export interface Store<Value> {
  get: () => Value;
  set: (next: Value) => void;
  subscribe: (listener: () => void) => () => void;
}

/** One value that lives outside the screens; `useStore` draws a component again when it changes. */
export function createStore<Value>(initial: Value): Store<Value> {
  const changes = createBus();
  let value = initial;

  return {
    get: () => value,
    set(next) {
      if (Object.is(next, value)) return;
      value = next;
      changes.notify();
    },
    subscribe: changes.subscribe,
  };
}

export function useStore<Value>(store: Store<Value>): Value {
  return useSyncExternalStore(store.subscribe, store.get, store.get);
}

/**
 * A preference kept on this device. `parse` gets the stored text and answers null when it is none
 * of ours; `fallback` serves then. Texts are stored as they are, other values as JSON.
 */
export function createSetting<Value>(
  key: string,
  parse: (stored: string) => Value | null,
  fallback: Value,
): Store<Value> {
  const stored = deviceStore.getItem(key);
  const store = createStore(stored === null ? fallback : (parse(stored) ?? fallback));

  return {
    ...store,
    set(next) {
      store.set(next);
      if (next === null || next === undefined) deviceStore.removeItem(key);
      else deviceStore.setItem(key, typeof next === "string" ? next : JSON.stringify(next));
    },
  };
}
