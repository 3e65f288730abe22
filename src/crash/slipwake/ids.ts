import { attempt } from "./report";
import { isUuid } from "./schema";
import type { CrashStorage } from "./storage";

const INSTALL_ID_KEY = "slipwake.install-id.v1";

/** A version-4 UUID. */
export function randomId(): string {
  const bytes = randomBytes();
  bytes[6] = ((bytes[6] ?? 0) & 0x0f) | 0x40;
  bytes[8] = ((bytes[8] ?? 0) & 0x3f) | 0x80;
  const hex = Array.from(bytes, (byte) => byte.toString(16).padStart(2, "0")).join("");
  return hex.replace(/(.{8})(.{4})(.{4})(.{4})(.{12})/, "$1-$2-$3-$4-$5");
}

function randomBytes(): Uint8Array {
  const bytes = new Uint8Array(16);
  // The id only tells reports apart, so a weaker source will do where there is no other.
  return (
    attempt(() => crypto.getRandomValues(bytes)) ?? bytes.map(() => Math.floor(Math.random() * 256))
  );
}

/** The same for every report of this installation. */
export function getInstallId(storage: CrashStorage): string {
  const stored = attempt(() => storage.getItem(INSTALL_ID_KEY));
  if (isUuid(stored)) return stored;
  const id = randomId();
  attempt(() => storage.setItem(INSTALL_ID_KEY, id));
  return id;
}
