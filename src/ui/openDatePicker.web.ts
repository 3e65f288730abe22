import { openBrowserPicker } from "./browserPicker";
import type { DatePickerOptions } from "./openDatePicker";

export function openDatePicker(options: DatePickerOptions): void {
  openBrowserPicker({ type: "date", ...options });
}
