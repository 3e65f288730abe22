import { isRecord, parseJson } from "@/backend/readers";
import { createSetting } from "@/backend/store";

import { canReadPhotos } from "./photoIsbn";

/** "text" photographs an ISBN that is printed without a barcode. */
export type ScannerMode = "barcode" | "text";

export interface ScannerPreferences {
  mode: ScannerMode;
  isTorchOn: boolean;
}

export const scannerPreferences = createSetting<ScannerPreferences>(
  "quillmere.scanner.preferences",
  (stored) => parseScannerPreferences(stored, canReadPhotos),
  { mode: "barcode", isTorchOn: false },
);

/** Null for a text that is none of ours. */
export function parseScannerPreferences(
  stored: string,
  canReadText: boolean,
): ScannerPreferences | null {
  const value = parseJson(stored);
  if (!isRecord(value)) return null;
  return {
    mode: value.mode === "text" && canReadText ? "text" : "barcode",
    isTorchOn: value.isTorchOn === true,
  };
}
