import { useNavigationContainerRef, usePathname } from "expo-router";
import { useEffect, useRef, useState } from "react";

import { browserEntries, guardHistory } from "./historyGuard";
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
const getEntry = () => ({
  state: history.state as unknown,
  address: location.href,
  place: browserEntries?.currentEntry?.index ?? 0,
});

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

  useEffect(() => {
    const note = () => {
      if (!isWritten()) return;
      entriesWithPage.add(getEntryId());
      shownEntry.current = getEntry();
    };
    // Pages are shown before the router has written their address.
    const noteSoon = () => void setTimeout(note);
    noteSoon();
    return navigation.addListener("state", noteSoon);
  }, [navigation, isWritten, entriesWithPage]);

  useEffect(() => {
    if (!isGuarded) return;
    return guardHistory((event) => {
      if (entriesWithPage.has(getEntryId())) {
        shownEntry.current = getEntry();
        return false;
      }
      event.stopImmediatePropagation();
      const { state, address, place } = shownEntry.current;
      // An entry that is written anew loses those after it: only where the browser doesn't tell the places.
      const steps = place - getEntry().place;
      if (steps === 0) history.pushState(state, "", address);
      else history.go(steps);
      handleBack(() => history.go(-steps || -1));
      return true;
    });
  }, [isGuarded, handleBack, entriesWithPage]);
}
