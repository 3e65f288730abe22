import { getTabOfAddress, hrefInTab } from "@/navigation/tabs";
import { browserEntries } from "@/ui/historyGuard";

/**
 * Most pages can stand in any tab, and the router would take the first one or the present one. Told the tab
 * before it reads the address, it opens the page there, and shows the address without the tab again.
 */
function nameTab(): void {
  // Two slashes at the beginning would name another site.
  const path = location.pathname.replace(/^\/+/, "/");
  const address = path + location.search + location.hash;
  history.replaceState(history.state, "", hrefInTab(address, getTabOfAddress(address)));
}
nameTab();

// The router also reads an address that it hasn't written since the app was loaded, and then forgets the others.
// The guards hear of the step before this does, and may stop it.
const getKey = () => browserEntries?.currentEntry?.key;
const written = new Set([getKey()]);
browserEntries?.addEventListener("currententrychange", ({ navigationType }) => {
  if (navigationType !== "traverse") written.add(getKey());
});
window.addEventListener("popstate", () => {
  if (written.has(getKey())) return;
  written.clear();
  nameTab();
});
