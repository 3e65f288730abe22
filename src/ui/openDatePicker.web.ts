import type { DatePickerOptions } from "./openDatePicker";

/** A browser opens its calendar from a date input only, so one stands unseen where was clicked. */
export function openDatePicker({ value, minimum, maximum, onPick }: DatePickerOptions): void {
  const input = document.createElement("input");
  const button = document.activeElement as HTMLElement | null;
  const place = button?.getBoundingClientRect();
  input.type = "date";
  input.value = value;
  input.min = minimum ?? "";
  input.max = maximum ?? "";
  input.style.cssText = `position: fixed; opacity: 0; pointer-events: none;
    left: ${place?.left ?? 0}px; top: ${place?.top ?? 0}px; height: ${place?.height ?? 0}px`;
  const backToButton = () => button?.focus();
  input.addEventListener("change", () => {
    if (input.value) onPick(input.value);
    backToButton();
  });
  // An open calendar keeps the keys to itself. Once closed, they would change the day unseen.
  input.addEventListener("keydown", backToButton);
  input.addEventListener("blur", () => input.remove());
  (button?.closest("dialog") ?? document.body).append(input);
  input.focus();
  input.showPicker();
}
