import { createBus } from "@/backend/events";

// What the app has to know of the browser's history, and not every browser tells: which entry is in view, whose a step
// is, and when it is done. This file is loaded first, so the router uses the history by what stands here.

const go = history.go.bind(history);
const pushState = history.pushState.bind(history);
const replaceState = history.replaceState.bind(history);

// The entries are numbered, and each keeps its number.
const readPlace = () => Number((history.state as { place?: number } | null)?.place ?? 0);
let place = readPlace();

/** Told when another entry has come into view. */
export const { subscribe: onEntry, notify: notifyEntry } = createBus();

/** The router is on its way: its own steps are those by `history.go`. */
let isRouterStep = false;
/** Where the reader stays, while a step that was refused is being taken back. */
let stayPlace: number | null = null;

/** The number of the entry in view. A step that is refused counts as never made. */
export const getPlace = (): number => stayPlace ?? place;

/** The router waits 100 ms for a step. What it does after that waits here, or it would be noted at the wrong entry. */
const waiting: (() => void)[] = [];

function inTurn(act: () => void): void {
  waiting.push(act);
  goOn();
}

function goOn(): void {
  while (!isRouterStep && stayPlace === null && waiting.length > 0) waiting.shift()?.();
}

history.go = (steps) =>
  inTurn(() => {
    isRouterStep = true;
    go(steps);
  });
history.pushState = (state: object, ...entry) =>
  inTurn(() => {
    place += 1;
    pushState({ ...state, place }, ...entry);
    notifyEntry();
  });
history.replaceState = (state: object, ...entry) =>
  inTurn(() => replaceState({ ...state, place }, ...entry));

/** As by the browser's own buttons. */
export const stepTo = (to: number): void => inTurn(() => go(to - place));

type Guard = (to: number) => boolean;
const guards: Guard[] = [];

/** Asks before each of the reader's steps whether it is refused, beginning with the guard that came last. */
export function guardSteps(guard: Guard): () => void {
  guards.push(guard);
  return () => void guards.splice(guards.indexOf(guard), 1);
}

// Browsers let a page refuse one step after each press in it. So the step is made, and taken back before the router
// hears of it: listeners are told in their order.
window.addEventListener("popstate", (event) => {
  const from = place;
  place = readPlace();
  if (isRouterStep) {
    isRouterStep = false;
    // It has gone on without it, and would take it for the reader's.
    if (waiting.length > 0) event.stopImmediatePropagation();
  } else if (stayPlace !== null || guards.findLast((guard) => guard(place))) {
    event.stopImmediatePropagation();
    stayPlace ??= from;
    if (place === stayPlace) stayPlace = null;
    else go(stayPlace - place);
  }
  notifyEntry();
  goOn();
});
