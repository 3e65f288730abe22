/**
 * For what moves the page when a field is left. A browser leaves it as soon as the mouse is pressed: a
 * button that moved then would no longer be there for the click.
 */
export function afterPress(act: () => void): void {
  if (document.querySelector(":active")) {
    window.addEventListener("mouseup", () => setTimeout(act), { once: true });
  } else {
    act();
  }
}
