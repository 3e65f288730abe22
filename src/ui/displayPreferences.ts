import {
  type TextStyle,
  useColorScheme as useDeviceScheme,
  useWindowDimensions,
} from "react-native";

import { createSetting, useStore } from "@/backend/store";

import { applyAppearance } from "./applyAppearance";

export const APPEARANCE_PREFERENCES = ["system", "light", "dark"] as const;
export type AppearancePreference = (typeof APPEARANCE_PREFERENCES)[number];

export const TEXT_SIZES = ["default", "large"] as const;
export type TextSize = (typeof TEXT_SIZES)[number];

export type ColorScheme = "light" | "dark";

const TEXT_SCALES: Record<TextSize, number> = { default: 1, large: 1.2 };

const appearance = createSetting<AppearancePreference>(
  "quillmere.appearance",
  (stored) => APPEARANCE_PREFERENCES.find((preference) => preference === stored) ?? null,
  "dark",
);

const textSize = createSetting<TextSize>(
  "quillmere.textSize",
  (stored) => TEXT_SIZES.find((size) => size === stored) ?? null,
  "default",
);

applyAppearance(appearance.get());

export function setAppearancePreference(preference: AppearancePreference): void {
  appearance.set(preference);
  applyAppearance(preference);
}

export function useAppearancePreference(): AppearancePreference {
  return useStore(appearance);
}

export function useColorScheme(): ColorScheme {
  const preference = useAppearancePreference();
  const deviceScheme = useDeviceScheme();
  if (preference !== "system") return preference;
  return deviceScheme === "dark" ? "dark" : "light";
}

export const setTextSize = textSize.set;

export function useTextSize(): TextSize {
  return useStore(textSize);
}

/** How much larger every text is, on top of the phone's own setting. */
export function useTextScale(): number {
  return TEXT_SCALES[useTextSize()];
}

/** What has a size of its own but holds text takes it times this, or large text is cut. */
export function useTextRoom(): number {
  const { fontScale } = useWindowDimensions();
  return Math.max(1, fontScale * useTextScale());
}

/** A letter is about this wide in bold, as a part of the font size. */
const LETTER_WIDTH = 0.62;
const SMALLEST_FONT_SIZE = 8;

/**
 * The font size, at most `size`, at which the longest word of a text fits into the width without a break. Letters
 * without a case, such as Japanese ones, are no words: most of their scripts break a line anywhere.
 */
export function useWordFit(text: string, width: number, size: number): number {
  const textRoom = useTextRoom();
  const longest = Math.max(...text.split(/[\s\p{Pd}\p{Lo}]+/u).map((word) => word.length), 1);
  const fitting = Math.floor(width / (longest * LETTER_WIDTH * textRoom));
  return Math.min(size, Math.max(SMALLEST_FONT_SIZE, fitting));
}

export function scaleFontMetrics(style: TextStyle, scale: number): TextStyle {
  if (scale === 1) return style;
  const { fontSize, lineHeight } = style;
  return {
    ...style,
    ...(fontSize !== undefined && { fontSize: Math.round(fontSize * scale) }),
    ...(lineHeight !== undefined && { lineHeight: Math.round(lineHeight * scale) }),
  };
}
