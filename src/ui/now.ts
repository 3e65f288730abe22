import { useSyncExternalStore } from "react";
import { AppState } from "react-native";

import { createBus, createSharedRun } from "@/backend/events";

import { addDays, type IsoDay, parseDay, todayIsoDay, toIsoDay } from "./days";

/**
 * What `read` makes of the present time, at each drawing, at midnight, and when the reader comes back to the app. The
 * compiler keeps what a component reads of the clock by itself. `read` gives a text, a number or one of the things
 * that it chooses from: a new object would count as a change each time.
 */
export function useNow<Value>(read: (now: Date) => Value): Value {
  const readNow = () => read(new Date());
  return useSyncExternalStore(watchClock, readNow, readNow);
}

export const useToday = (): IsoDay => useNow(toIsoDay);
export const useThisYear = (): number => useNow((now) => now.getFullYear());

const { subscribe: onTurn, notify: notifyTurn } = createBus();
/** One clock for all: a long list has many times to show. */
const joinClock = createSharedRun(startClock);

function watchClock(look: () => void): () => void {
  const leave = joinClock();
  const unsubscribe = onTurn(look);
  return () => {
    unsubscribe();
    leave();
  };
}

function startClock(): () => void {
  let midnight: ReturnType<typeof setTimeout>;
  function turn() {
    clearTimeout(midnight);
    waitForMidnight();
    notifyTurn();
  }
  function waitForMidnight() {
    const tomorrow = parseDay(addDays(todayIsoDay(), 1));
    midnight = setTimeout(turn, tomorrow.getTime() - Date.now());
  }

  waitForMidnight();
  // Timers stand still while a phone sleeps, and its time zone may be another one by now.
  const appState = AppState.addEventListener("change", turn);
  return () => {
    clearTimeout(midnight);
    appState.remove();
  };
}
