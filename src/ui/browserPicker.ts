interface BrowserPickerOptions {
  type: "date" | "time";
  value: string;
  minimum?: string;
  maximum?: string;
  onPick: (value: string) => void;
}

/** A browser opens its calendar or clock from an input only, so one stands unseen where was clicked. */
export function openBrowserPicker({
  type,
  value,
  minimum = "",
  maximum = "",
  onPick,
}: BrowserPickerOptions): void {
  const input = document.createElement("input");
  const button = document.activeElement as HTMLElement | null;
  const place = button?.getBoundingClientRect();
  input.type = type;
  input.value = value;
  input.min = minimum;
  input.max = maximum;
  input.style.cssText = `position: fixed; opacity: 0; pointer-events: none;
    left: ${place?.left ?? 0}px; top: ${place?.top ?? 0}px; height: ${place?.height ?? 0}px`;
  const backToButton = () => button?.focus();
  input.addEventListener("change", () => {
    if (input.value) onPick(input.value);
    // Hours and minutes are chosen one after the other.
    if (type === "date") backToButton();
  });
  // An open calendar keeps the keys to itself. Once closed, they would change the day unseen.
  input.addEventListener("keydown", backToButton);
  input.addEventListener("blur", () => input.remove());
  (button?.closest("dialog") ?? document.body).append(input);
  input.focus();
  input.showPicker();
}
