/*
 * Runs the encrypted storage with the real cipher against an in-memory Map of items and a real key
 * store, so the tests see both what callers read back and what is actually stored. Each storage
 * built by one `createStorage` call shares that call's items and keys, which lets a second
 * instance stand for a restarted app or another tab. Keys outlive the Map, so they have to be
 * removed between tests.
 */
import { createEncryptedStorage, ENCRYPTED_PREFIX, keyNameFor } from "./encryptedStorage";
import { keyStore as phoneKeyStore } from "./keyStore";
import { aesCipher } from "./sessionStorage";

/**
 * Asking for the `.web` path by name lets one run cover both key stores.
 */
const { keyStore: browserKeyStore } =
  jest.requireActual<typeof import("./keyStore.web")>("./keyStore.web");

const NAME = "sb-project auth:token";

function createStorage(keyStore = browserKeyStore) {
  const items = new Map<string, string>();
  // The mocks sit on a copy and pass calls through, so calls can be counted or made to fail while
  // keys still land in the shared store.
  const keys = { ...keyStore, get: jest.fn(keyStore.get), set: jest.fn(keyStore.set) };
  const plainStore = {
    getItem: (name: string) => items.get(name) ?? null,
    setItem: (name: string, value: string) => void items.set(name, value),
    removeItem: (name: string) => void items.delete(name),
  };
  /** As the next start of the app finds what is stored. */
  const restart = () => createEncryptedStorage(plainStore, keys, aesCipher);
  return { items, keys, storage: restart(), restart };
}

// A leftover key would be reused by the next test, and the one expecting exactly one `keys.set`
// would then count none.
afterEach(() => browserKeyStore.remove(keyNameFor(NAME)));

test.each([
  ["phone", phoneKeyStore],
  ["browser", browserKeyStore],
])("on the %s a session is stored sealed, and its key goes with it", async (_device, keyStore) => {
  const { items, storage, restart } = createStorage(keyStore);

  // These characters take several bytes in UTF-8, so a cipher that kept one byte per character
  // would garble them.
  await storage.setItem(NAME, "Zoë 📚");
  expect(items.get(NAME)).toMatch(/^enc1:[A-Za-z0-9+/]+=*$/);
  expect(await restart().getItem(NAME)).toBe("Zoë 📚");

  await storage.removeItem(NAME);
  expect(items.size).toBe(0);
  expect(await keyStore.get(keyNameFor(NAME))).toBeNull();
});

test("a plain item is sealed by its first reading", async () => {
  const { items, storage, restart } = createStorage();
  // The capitals matter: only lowercase `enc1:` marks a sealed item, so this text must count as
  // plain.
  items.set(NAME, "ENC1:plain");

  expect(await storage.getItem(NAME)).toBe("ENC1:plain");
  expect(items.get(NAME)?.startsWith(ENCRYPTED_PREFIX)).toBe(true);
  expect(await restart().getItem(NAME)).toBe("ENC1:plain");
});

test("an item is opened once, and again when another tab has changed it", async () => {
  const { keys, storage, restart } = createStorage();
  await restart().setItem(NAME, "session");
  // `restart()` shares these mocks, so the key reads of the save above would otherwise be counted
  // below.
  keys.get.mockClear();
  expect([await storage.getItem(NAME), await storage.getItem(NAME)]).toEqual([
    "session",
    "session",
  ]);
  expect(keys.get).toHaveBeenCalledTimes(1);

  await restart().setItem(NAME, "next session");
  expect(await storage.getItem(NAME)).toBe("next session");
  await restart().removeItem(NAME);
  expect(await storage.getItem(NAME)).toBeNull();
});

test("an item that cannot be opened is none, and goes", async () => {
  const { items, keys, storage } = createStorage();
  await storage.setItem(NAME, "session");
  const sealed = items.get(NAME) ?? "";

  // Four characters replace four, so the text keeps its length and remains base64, but its last
  // bytes change.
  items.set(NAME, sealed.replace(/.{4}$/, "AAA="));
  expect(await storage.getItem(NAME)).toBeNull();
  expect(items.size).toBe(0);
  // Dropping the unreadable item leaves its key in place.
  expect(await keys.get(keyNameFor(NAME))).not.toBeNull();

  await keys.remove(keyNameFor(NAME));
  items.set(NAME, sealed);
  expect(await storage.getItem(NAME)).toBeNull();
  expect(items.size).toBe(0);
});

test("a key that is damaged or refused is made anew by the next save", async () => {
  const get = jest.fn(browserKeyStore.get);
  const { keys, storage, restart } = createStorage({ ...browserKeyStore, get });
  await keys.set(keyNameFor(NAME), "no key");
  await storage.setItem(NAME, "session");
  expect(await restart().getItem(NAME)).toBe("session");

  // The save must use up this one rejection itself; the reading after it then gets the new key.
  get.mockRejectedValueOnce(new Error("The key can't be opened"));
  await storage.setItem(NAME, "next session");
  expect(await restart().getItem(NAME)).toBe("next session");
});

test("calls take turns, and one that fails holds up nobody", async () => {
  const { items, keys, storage } = createStorage();

  await Promise.all([storage.setItem(NAME, "first"), storage.setItem(NAME, "second")]);
  // The second save finds the first one's key. Run side by side, both could find none and each
  // store its own, leaving the item sealed with a key that was overwritten.
  expect(keys.set).toHaveBeenCalledTimes(1);
  expect(await storage.getItem(NAME)).toBe("second");

  await Promise.all([storage.setItem(NAME, "third"), storage.removeItem(NAME)]);
  expect(items.size).toBe(0);

  // The removal above took the key along, so "fourth" has to store a new one and meets this
  // rejection, while "fifth" stores its own.
  keys.set.mockRejectedValueOnce(new Error("The key store is locked"));
  const [failed, saved] = await Promise.allSettled([
    storage.setItem(NAME, "fourth"),
    storage.setItem(NAME, "fifth"),
  ]);
  expect([failed.status, saved.status]).toEqual(["rejected", "fulfilled"]);
  expect(await storage.getItem(NAME)).toBe("fifth");
});
