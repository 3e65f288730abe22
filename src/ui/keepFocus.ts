// A browser drops the focus when the control that has it is switched off or goes away. Here it comes back
// with the control, or goes to what stands in its place.

interface LastFocus {
  control: HTMLElement;
  /** The controls of its page or dialog at that time: all of them, and those before it. */
  known: HTMLElement[];
  before: HTMLElement[];
}

/** By page or dialog. */
const lastFocuses = new WeakMap<Element, LastFocus>();

function listControls(area: Element): HTMLElement[] {
  return [...area.querySelectorAll<HTMLElement>("[tabindex='0']")];
}

/** Pages of the other tabs may keep their place on the screen, invisible. */
function isShown(element: Element): boolean {
  return element.getClientRects().length > 0 && getComputedStyle(element).visibility === "visible";
}

/** A page may put all of its content in another's place: what stays is the frame around it. */
const frameOf = (area: Element | null | undefined) =>
  area?.matches("main") ? area.parentElement : area;

/** The page or dialog in front. */
function findArea(): Element | null | undefined {
  const dialog = [...document.querySelectorAll("dialog[open]")].at(-1);
  return dialog ?? frameOf([...document.querySelectorAll("main")].filter(isShown).at(-1));
}

function findSuccessor(area: Element, { known, before }: LastFocus): HTMLElement | undefined {
  const controls = listControls(area).filter(isShown);
  const previous = before.filter((control) => controls.includes(control)).at(-1);
  const next = controls[previous ? controls.indexOf(previous) + 1 : 0];
  return next && !known.includes(next) ? next : (previous ?? next);
}

document.addEventListener("focusin", ({ target }) => {
  if (!(target instanceof HTMLElement)) return;
  const area = frameOf(target.closest("dialog, main"));
  if (!area || area === target) return;
  const known = listControls(area);
  const isBefore = (control: HTMLElement) =>
    control.compareDocumentPosition(target) & Node.DOCUMENT_POSITION_FOLLOWING;
  lastFocuses.set(area, { control: target, known, before: known.filter(isBefore) });
});

// Whoever presses beside the control has left it.
document.addEventListener(
  "pointerdown",
  ({ target }) => {
    const area = findArea();
    const last = area && lastFocuses.get(area);
    if (last && !last.control.contains(target as Node)) lastFocuses.delete(area);
  },
  { capture: true },
);

new MutationObserver((changes) => {
  if (document.activeElement !== document.body) return;
  const area = findArea();
  const last = area && lastFocuses.get(area);
  if (!last) return;
  if (!last.control.isConnected) {
    // Without one yet, the next change looks again.
    findSuccessor(area, last)?.focus({ preventScroll: true });
  } else if (changes.some(({ type, target }) => type === "attributes" && target === last.control)) {
    last.control.focus({ preventScroll: true });
  }
}).observe(document.body, { childList: true, subtree: true, attributeFilter: ["disabled"] });
