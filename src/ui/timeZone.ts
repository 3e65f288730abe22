import { reloadAppAsync } from "expo";
import { AppState } from "react-native";

import { hasUnsaved } from "./useBrowserLeave";

const readTimeZone = () => new Intl.DateTimeFormat().resolvedOptions().timeZone;

// The phone's script engine reckons with the zone in which it was started. After a journey the app starts
// anew, unless that would lose something typed: then on the next return.
const startedIn = readTimeZone();
AppState.addEventListener("change", (state) => {
  if (state !== "active" || readTimeZone() === startedIn || hasUnsaved()) return;
  void reloadAppAsync("The time zone has changed.");
});

/** The zone in which times are written. Null where it can't change while the app runs. */
export const useTimeZone = (): string | null => null;
