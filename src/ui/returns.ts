import { AppState } from "react-native";

import { createBus } from "@/backend/events";

/** Shorter than that hardly anything changes, as when a link was opened or a message answered. */
const MIN_ABSENCE_MS = 60_000;

/** Told when the reader comes back to the app, and others may have changed what stands there. */
export const { subscribe: onReturn, notify: notifyReturn } = createBus();

let leftAt: number | null = null;

AppState.addEventListener("change", (state) => {
  if (state !== "active") {
    leftAt ??= Date.now();
    return;
  }
  const wasLongAway = leftAt !== null && Date.now() - leftAt >= MIN_ABSENCE_MS;
  leftAt = null;
  if (wasLongAway) notifyReturn();
});
