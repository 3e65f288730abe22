import {
  AFTER_FIRST_UNLOCK_THIS_DEVICE_ONLY,
  deleteItemAsync,
  getItemAsync,
  setItemAsync,
} from "expo-secure-store";

import type { KeyStore } from "./encryptedStorage";

const options = { keychainAccessible: AFTER_FIRST_UNLOCK_THIS_DEVICE_ONLY };

export const keyStore: KeyStore = {
  get: (name) => getItemAsync(name, options),
  set: (name, key) => setItemAsync(name, key, options),
  remove: (name) => deleteItemAsync(name, options),
};
