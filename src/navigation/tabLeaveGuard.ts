import type { TabName } from "./tabs";

/** Asks before the reader leaves a tab whose page holds unsaved input. */
export interface TabLeaveGuard {
  tabName: TabName;
  /** The question, already translated. */
  message: string;
  onDiscard: () => void;
}

let guard: TabLeaveGuard | null = null;

export function setTabLeaveGuard(next: TabLeaveGuard | null): void {
  guard = next;
}

/** Takes back the guard of this tab; one that another tab has set stays. */
export function clearTabLeaveGuard(tabName: TabName): void {
  if (guard?.tabName === tabName) guard = null;
}

export function getTabLeaveGuard(): TabLeaveGuard | null {
  return guard;
}
