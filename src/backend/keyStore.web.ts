import type { KeyStore } from "./encryptedStorage";

// Browsers have no key store: the key lies beside what it seals.
export const keyStore: KeyStore = {
  get: async (name) => localStorage.getItem(name),
  set: async (name, key) => localStorage.setItem(name, key),
  remove: async (name) => localStorage.removeItem(name),
};
