import { router, useUnstableGlobalHref } from "expo-router";
import { useEffect, useRef } from "react";

/**
 * A session that takes long to renew lets the reader in late, when the sign-in page stands in place of the
 * page with which the app was opened. This then shows that page.
 */
export function useReturnToPage(isAppOpen: boolean, isSessionLate: boolean): void {
  const openedPage = useRef<ReturnType<typeof useUnstableGlobalHref> | null>(
    useUnstableGlobalHref(),
  );

  useEffect(() => {
    if (!isAppOpen || openedPage.current === null) return;
    if (isSessionLate) router.navigate(openedPage.current);
    openedPage.current = null;
  }, [isAppOpen, isSessionLate]);
}
