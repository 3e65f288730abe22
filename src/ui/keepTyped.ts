import { AppState } from "react-native";

import { createBus } from "@/backend/events";
import { parseJson } from "@/backend/readers";
import { BUILD, windowStore } from "@/backend/windowStore";
import { whenSaved } from "@/backend/writes";

interface Kept<Typed> {
  /** Only the build that kept it finds it again: another may have changed its shape. */
  build: string | null;
  ownerId: string | null;
  typed: Typed;
}

let ownerId: string | null = null;

/** Told when somebody else signs in on this device: what was typed before is gone. */
export const { subscribe: onOtherReader, notify: notifyOtherReader } = createBus();

export function keepTypedOf(readerId: string): void {
  if (ownerId !== readerId) notifyOtherReader();
  ownerId = readerId;
}

/**
 * Keeps what is typed, and gives what was kept when the app was closed. A phone closes it without asking, but only out
 * of sight: so it is written as the reader leaves, and again once what was on its way is saved. With each letter it
 * would hold up a slow phone.
 */
export function keepTyped<Typed>(name: string, read: () => Typed): Typed | null {
  const key = `quillmere.typed.${name}`;
  const write = () => {
    const next: Kept<Typed> = { build: BUILD, ownerId, typed: read() };
    windowStore.setItem(key, JSON.stringify(next));
  };
  AppState.addEventListener("change", (state) => {
    if (state === "active") return;
    write();
    whenSaved(async () => write());
  });

  const kept = parseJson(windowStore.getItem(key) ?? "") as Kept<Typed> | null;
  if (kept?.build !== BUILD) return null;
  ownerId ??= kept.ownerId;
  return kept.ownerId === ownerId ? kept.typed : null;
}
