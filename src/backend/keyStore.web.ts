import { deviceStore } from "./deviceStore";
import type { KeyStore } from "./encryptedStorage";

// Browsers have no key store: the key lies beside what it seals.
export const keyStore: KeyStore = {
  get: async (name) => deviceStore.getItem(name),
  set: async (name, key) => deviceStore.setItem(name, key),
  remove: async (name) => deviceStore.removeItem(name),
};
