import { AppState } from "react-native";

import { createStore, useStore } from "@/backend/store";

const readTimeZone = () => new Intl.DateTimeFormat().resolvedOptions().timeZone;

const timeZone = createStore(readTimeZone());
AppState.addEventListener("change", () => timeZone.set(readTimeZone()));

/** The zone in which times are written. */
export const useTimeZone = (): string | null => useStore(timeZone);
