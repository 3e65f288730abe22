import { Fraunces_500Medium } from "@expo-google-fonts/fraunces/500Medium";
import { InstrumentSans_400Regular } from "@expo-google-fonts/instrument-sans/400Regular";
import { InstrumentSans_500Medium } from "@expo-google-fonts/instrument-sans/500Medium";
import { InstrumentSans_600SemiBold } from "@expo-google-fonts/instrument-sans/600SemiBold";
import { InstrumentSans_700Bold } from "@expo-google-fonts/instrument-sans/700Bold";
import { Asset } from "expo-asset";

import { createStore, useStore } from "@/backend/store";

export const HEADING_FONT = "Fraunces";
export const BODY_FONT = "InstrumentSans";

// Made by hand, since expo-font knows one file a family and a browser would fake the other weights.
const faces = [
  toFontFace(HEADING_FONT, Fraunces_500Medium, 500),
  toFontFace(BODY_FONT, InstrumentSans_400Regular, 400),
  toFontFace(BODY_FONT, InstrumentSans_500Medium, 500),
  toFontFace(BODY_FONT, InstrumentSans_600SemiBold, 600),
  toFontFace(BODY_FONT, InstrumentSans_700Bold, 700),
];

function toFontFace(family: string, file: number, weight: number): FontFace {
  return new FontFace(family, `url(${Asset.fromModule(file).uri})`, { weight: String(weight) });
}

type FontState = "loading" | "loaded" | "failed";
const state = createStore<FontState>("loading");

Promise.all(faces.map((face) => face.load())).then(
  () => {
    for (const face of faces) document.fonts.add(face);
    state.set("loaded");
  },
  () => state.set("failed"),
);

/** True once the brand fonts are there or can't be had. */
export function useBrandFonts(): boolean {
  return useStore(state) !== "loading";
}

export function areBrandFontsLoaded(): boolean {
  return state.get() === "loaded";
}
