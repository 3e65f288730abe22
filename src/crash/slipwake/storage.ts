import { attempt } from "./report";

/** A store of texts. Any of the three may fail. */
export interface CrashStorage {
  getItem: (key: string) => string | null;
  setItem: (key: string, value: string) => void;
  removeItem: (key: string) => void;
}

export function createMemoryStorage(): CrashStorage {
  const items = new Map<string, string>();
  return {
    getItem: (key) => items.get(key) ?? null,
    setItem: (key, value) => void items.set(key, value),
    removeItem: (key) => void items.delete(key),
  };
}

function findGlobalStorage(): CrashStorage | null {
  return attempt(() => {
    const store = (globalThis as { localStorage?: Partial<CrashStorage> }).localStorage;
    const isWhole = store?.getItem && store.setItem && store.removeItem;
    return isWhole ? (store as CrashStorage) : null;
  });
}

/** Asks at each call which store there is, since the process's own may come later. */
export function createStorage(given?: CrashStorage): CrashStorage {
  const memory = createMemoryStorage();
  const current = () => given ?? findGlobalStorage() ?? memory;
  return {
    getItem: (key) => current().getItem(key),
    setItem: (key, value) => current().setItem(key, value),
    removeItem: (key) => current().removeItem(key),
  };
}
