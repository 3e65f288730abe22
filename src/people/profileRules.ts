import { toPlainApostrophes } from "@/backend/text";

/** Counted, like every limit here, in UTF-16 units, as text fields do. */
export const DISPLAY_NAME_MAX_LENGTH = 50;
export const SHOWCASE_TITLE_MAX_LENGTH = 40;

// The joiners shape letters from Arabic to Sinhala. Between others nobody would see them.
const DISPLAY_NAME =
  /^(?:[\u0600-\u0dff][\u200c\u200d](?=[\u0600-\u0dff])|[\p{L}\p{M}\p{Nd} .'-])*$/u;

export function cleanDisplayName(typedText: string): string {
  return toPlainApostrophes(typedText).trim().replace(/\s+/g, " ");
}

/** Whether a cleaned name may be saved. The empty one stands for no name. */
export function isValidDisplayName(name: string): boolean {
  return name.length <= DISPLAY_NAME_MAX_LENGTH && DISPLAY_NAME.test(name);
}

export function cleanShowcaseTitle(typedText: string): string | null {
  return typedText.trim() || null;
}

export function isValidShowcaseTitle(typedText: string): boolean {
  return typedText.trim().length <= SHOWCASE_TITLE_MAX_LENGTH;
}
