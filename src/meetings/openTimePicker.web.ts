import { openBrowserPicker } from "@/ui/browserPicker";

import type { TimePickerOptions } from "./openTimePicker";

export function openTimePicker(options: TimePickerOptions): void {
  openBrowserPicker({ type: "time", ...options });
}
