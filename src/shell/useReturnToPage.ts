import { router, useUnstableGlobalHref } from "expo-router";
import { useEffect, useRef } from "react";

import { getTabOfAddress, hrefInTab } from "@/navigation/tabs";

/**
 * A session that takes long to renew lets the reader in late, when the sign-in page stands in place of the
 * page with which the app was opened. This then shows that page.
 */
export function useReturnToPage(isAppOpen: boolean, isSessionLate: boolean): void {
  const openedPage = useRef<string | null>(useUnstableGlobalHref());

  useEffect(() => {
    const { current: page } = openedPage;
    if (!isAppOpen || page === null) return;
    if (isSessionLate) router.navigate(hrefInTab(page, getTabOfAddress(page)));
    openedPage.current = null;
  }, [isAppOpen, isSessionLate]);
}
