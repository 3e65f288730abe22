import type { DatePickerOptions } from "./openDatePicker";

/** A browser opens its calendar from a date input only, so one stands unseen where was clicked. */
export function openDatePicker({ value, minimum, maximum, onPick }: DatePickerOptions): void {
  const input = document.createElement("input");
  const place = document.activeElement?.getBoundingClientRect();
  input.type = "date";
  input.value = value;
  input.min = minimum ?? "";
  input.max = maximum ?? "";
  input.style.cssText = `position: fixed; opacity: 0; pointer-events: none;
    left: ${place?.left ?? 0}px; top: ${place?.top ?? 0}px; height: ${place?.height ?? 0}px`;
  input.addEventListener("change", () => {
    if (input.value) onPick(input.value);
  });
  input.addEventListener("blur", () => input.remove());
  (document.activeElement?.closest("dialog") ?? document.body).append(input);
  input.focus();
  input.showPicker();
}
