import { useNavigationContainerRef, usePathname } from "expo-router";
import { useEffect, useRef, useState } from "react";

import { guardHistory } from "./historyGuard";
import { useStable } from "./hooks";

const ask = (event: BeforeUnloadEvent) => event.preventDefault();

/** For what outlasts its page: the browser asks before it is closed or loads the app anew. */
export function askBeforeClosing(isNeeded: () => boolean): void {
  window.addEventListener("beforeunload", (event) => {
    if (isNeeded()) ask(event);
  });
}

/** The same for what goes with its page. */
export function useAskBeforeClosing(isGuarded: boolean): void {
  useEffect(() => {
    if (!isGuarded) return;
    window.addEventListener("beforeunload", ask);
    return () => window.removeEventListener("beforeunload", ask);
  }, [isGuarded]);
}

/** The router's path has its letters as they are written, an address as browsers send them. */
function isAt(pathname: string): boolean {
  try {
    return decodeURIComponent(location.pathname) === pathname;
  } catch {
    return location.pathname === pathname;
  }
}

/** Of an entry in the browser's history, by which the router knows it too. */
const getEntryId = () => (history.state as { id?: string } | null)?.id;
const getEntry = () => ({ state: history.state as unknown, address: location.href });

/** So soon after it has closed a page the router goes back in the history by itself. */
const ROUTER_STEP_MS = 500;

/**
 * The browser's back button has already left a guarded page's address when this hears of it: the
 * address is put back, and `onBack` gets the way on. Where the page only goes out of sight, nothing is asked.
 */
export function useBrowserBack(isGuarded: boolean, onBack: (goBack: () => void) => void): void {
  const pathname = usePathname();
  const navigation = useNavigationContainerRef();
  const handleBack = useStable(onBack);
  const isWritten = useStable(() => isAt(pathname));
  // A step to one of these entries leaves the page standing: in front, below others or in another tab.
  const [entriesWithPage] = useState(() => new Set<string | undefined>());
  const shownEntry = useRef(getEntry());
  const changedAt = useRef(0);

  useEffect(() => {
    const note = () => {
      if (!isWritten()) return;
      entriesWithPage.add(getEntryId());
      shownEntry.current = getEntry();
    };
    // Pages are shown before the router has written their address.
    const noteSoon = () => {
      changedAt.current = Date.now();
      setTimeout(note);
    };
    noteSoon();
    return navigation.addListener("state", noteSoon);
  }, [navigation, isWritten, entriesWithPage]);

  useEffect(() => {
    if (!isGuarded) return;
    return guardHistory((event) => {
      if (entriesWithPage.has(getEntryId())) return false;
      if (isWritten() && Date.now() - changedAt.current < ROUTER_STEP_MS) return false;
      event.stopImmediatePropagation();
      history.pushState(shownEntry.current.state, "", shownEntry.current.address);
      handleBack(() => history.back());
      return true;
    });
  }, [isGuarded, isWritten, handleBack, entriesWithPage]);
}
