import { AppState } from "react-native";

import { parseJson } from "@/backend/readers";
import { whenSaved } from "@/backend/writes";
import { BUILD, windowStore } from "@/backend/windowStore";

/**
 * Keeps what is typed, and gives what was kept when the app was closed. A phone closes it without asking, but only out
 * of sight: so it is written as the reader leaves, and again once what was on its way is saved. With each letter it
 * would hold up a slow phone.
 *
 * Only the build that kept it finds it again: another may have changed its shape.
 */
export function keepTyped<Typed>(name: string, read: () => Typed): Typed | null {
  const key = `quillmere.typed.${name}`;
  const write = () => windowStore.setItem(key, JSON.stringify({ build: BUILD, typed: read() }));
  AppState.addEventListener("change", (state) => {
    if (state === "active") return;
    write();
    whenSaved(async () => write());
  });
  const kept = parseJson(windowStore.getItem(key) ?? "") as { build: unknown; typed: Typed } | null;
  return kept?.build === BUILD ? kept.typed : null;
}
