export const HEADING_FONT = "Fraunces";
export const BODY_FONT = "InstrumentSans";

/** The phone's app carries the brand fonts inside, so there is nothing to wait for. */
export function useBrandFonts(): boolean {
  return true;
}

export function areBrandFontsLoaded(): boolean {
  return true;
}
