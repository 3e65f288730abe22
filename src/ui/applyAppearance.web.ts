import "./afterPress";
import "./browserStyles";
import "./groupKeys";
import "./keepFocus";
import "./pageNews";
import "./pressKeys";

/** The same for a browser's scroll bars, calendars and fields. */
export function applyAppearance(preference: "system" | "light" | "dark"): void {
  document.documentElement.style.colorScheme = preference === "system" ? "light dark" : preference;
}
