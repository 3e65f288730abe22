// React Native's browser version lets the space bar press buttons only, and the Enter key no links.
const PRESSED_BY: Record<string, string> = {
  " ": "div:is([role=tab], [role=radio], [role=checkbox], [role=switch])",
  Enter: "div[role=link]",
};

function pressByKey(event: KeyboardEvent) {
  const controls = PRESSED_BY[event.key];
  const { target } = event;
  if (!controls || !(target instanceof HTMLElement)) return;
  // A key that is held down presses once: by now the focus may be on the answer to what that has brought.
  if (event.repeat && target.tabIndex >= 0 && !target.matches("input, textarea")) {
    event.preventDefault();
    event.stopPropagation();
  }
  if (event.repeat || !target.matches(controls)) return;
  event.preventDefault();
  target.click();
}

// On its way down: a pressable keeps the Enter key to itself.
document.addEventListener("keydown", pressByKey, { capture: true });
