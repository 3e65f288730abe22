import "expo-sqlite/localStorage/install";

/** What the device didn't take, with null for what it didn't remove. */
const unsaved = new Map<string, string | null>();

function change(name: string, value: string | null): void {
  unsaved.set(name, value);
  try {
    if (value === null) localStorage.removeItem(name);
    else localStorage.setItem(name, value);
    unsaved.delete(name);
  } catch {
    // It lasts until the app closes.
  }
}

/**
 * Texts by name that outlast the app. Nothing here throws, though the store may be full or damaged, and
 * a browser that blocks site data doesn't even let it be named.
 */
export const deviceStore = {
  getItem(name: string): string | null {
    const value = unsaved.get(name);
    if (value !== undefined) return value;
    try {
      return localStorage.getItem(name);
    } catch {
      return null;
    }
  },
  setItem: (name: string, value: string): void => change(name, value),
  removeItem: (name: string): void => change(name, null),
};
