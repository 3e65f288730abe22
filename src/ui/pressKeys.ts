// React Native's browser version lets the space bar press buttons only, and the Enter key no links.
const PRESSED_BY: Record<string, string> = {
  " ": "div:is([role=tab], [role=radio], [role=checkbox], [role=switch])",
  Enter: "div[role=link]",
};

function pressByKey(event: KeyboardEvent) {
  const controls = PRESSED_BY[event.key];
  const { target } = event;
  if (!controls || event.repeat || !(target instanceof HTMLElement)) return;
  if (!target.matches(controls)) return;
  event.preventDefault();
  target.click();
}

// On its way down: a pressable keeps the Enter key to itself.
document.addEventListener("keydown", pressByKey, { capture: true });
