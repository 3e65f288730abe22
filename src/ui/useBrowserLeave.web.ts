import { usePathname } from "expo-router";
import { useEffect, useState } from "react";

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

/**
 * The browser's back button has already left a guarded page's address when this hears of it: the
 * address is put back, and `onBack` gets the way on. Where the page only goes out of sight, nothing is asked.
 */
export function useBrowserBack(isGuarded: boolean, onBack: (goBack: () => void) => void): void {
  const pathname = usePathname();
  const handleBack = useStable(onBack);
  // A step to one of these entries leaves the page standing: in front, below others or in another tab.
  const [entriesWithPage] = useState(() => new Set<string | undefined>());

  useEffect(() => {
    // Pages are shown before the router has written their address.
    const timer = setTimeout(() => {
      if (isAt(pathname)) entriesWithPage.add(getEntryId());
    });
    return () => clearTimeout(timer);
  }, [pathname, entriesWithPage]);

  useEffect(() => {
    if (!isGuarded) return;
    const getEntry = () => ({ state: history.state as unknown, address: location.href });
    let entry = getEntry();
    // A page that comes back to the front is shown before the router has written its address.
    const timer = setTimeout(() => {
      if (isAt(pathname)) entry = getEntry();
    });
    const endGuard = guardHistory((event) => {
      // The router, too, goes back in the history, when it closes a page above this one.
      if (isAt(pathname)) {
        entry = getEntry();
        return false;
      }
      if (entriesWithPage.has(getEntryId())) return false;
      event.stopImmediatePropagation();
      history.pushState(entry.state, "", entry.address);
      handleBack(() => history.back());
      return true;
    });
    return () => {
      clearTimeout(timer);
      endGuard();
    };
  }, [isGuarded, pathname, handleBack, entriesWithPage]);
}
