// In a browser the arrow keys go from one control of a group to the next. Choices and tabs, of which only
// one counts, are a single stop for the Tab key: the one with the focus, else the chosen one.

const STEPS: Record<string, number> = { ArrowDown: 1, ArrowRight: 1, ArrowUp: -1, ArrowLeft: -1 };
const CHOICES = "[role=radiogroup], [role=tablist]";

function findControls(group: Element, roles: string): HTMLElement[] {
  return [...group.querySelectorAll<HTMLElement>(`:is(${roles}):not([aria-disabled=true])`)];
}

function moveInGroup(event: KeyboardEvent): void {
  const { key, target } = event;
  const step = STEPS[key];
  if (!step || event.defaultPrevented || event.altKey || event.ctrlKey || event.metaKey) return;
  const group = target instanceof Element && target.closest(`${CHOICES}, [role=group]`);
  const controls = group ? findControls(group, "[role=radio], [role=tab], [role=button]") : [];
  const place = controls.findIndex((control) => control === target);
  if (place === -1) return;
  event.preventDefault();
  controls.at((place + step) % controls.length)?.focus();
}

function keepOneStop({ key }: KeyboardEvent): void {
  if (key !== "Tab") return;
  for (const group of document.querySelectorAll(CHOICES)) {
    const choices = findControls(group, "[role=radio], [role=tab]");
    const stop =
      choices.find((choice) => choice === document.activeElement) ??
      choices.find((choice) => choice.matches("[aria-checked=true], [aria-selected=true]")) ??
      choices[0];
    for (const choice of choices) choice.tabIndex = choice === stop ? 0 : -1;
  }
}

document.addEventListener("keydown", moveInGroup);
// On its way down: a text field keeps its keys to itself.
document.addEventListener("keydown", keepOneStop, { capture: true });
