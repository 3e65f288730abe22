import type { Ref } from "react";
import { StyleSheet, Text, type TextProps, type TextStyle } from "react-native";

import { scaleFontMetrics, useTextScale } from "./displayPreferences";
import { areBrandFontsLoaded, BODY_FONT, HEADING_FONT } from "./fonts";
import { Fonts, type ThemeColorName } from "./theme";
import { useTheme } from "./useTheme";

export type ThemedTextType = keyof typeof types;

export interface ThemedTextProps extends TextProps {
  ref?: Ref<Text>;
  type?: ThemedTextType;
  themeColor?: ThemeColorName;
}

/**
 * Every text of the app: its size and weight by type, its colour by name. A heading in a title's type
 * names the page, others name a part of it.
 */
export function ThemedText({
  type = "default",
  themeColor = "text",
  style,
  "aria-live": live,
  ...props
}: ThemedTextProps) {
  const palette = useTheme();
  const textScale = useTextScale();

  const isHeading = type === "title" || type === "subtitle";
  const family = areBrandFontsLoaded()
    ? { fontFamily: isHeading ? HEADING_FONT : BODY_FONT }
    : undefined;
  const layers = [{ color: palette[themeColor] }, family, types[type], style];
  const merged =
    textScale === 1 ? layers : scaleFontMetrics(StyleSheet.flatten<TextStyle>(layers), textScale);

  return (
    <Text
      aria-level={props.role === "heading" ? (isHeading ? 1 : 2) : undefined}
      // React Native turns "aria-live" into this for views only, and a phone knows no other.
      accessibilityLiveRegion={live === "off" ? "none" : live}
      {...props}
      style={merged}
    />
  );
}

const types = StyleSheet.create({
  default: { fontSize: 16, lineHeight: 24, fontWeight: 500 },
  small: { fontSize: 14, lineHeight: 20, fontWeight: 500 },
  smallBold: { fontSize: 14, lineHeight: 20, fontWeight: 700 },
  title: { fontSize: 48, lineHeight: 52, fontWeight: 500 },
  subtitle: { fontSize: 32, lineHeight: 44, fontWeight: 500 },
  link: { fontSize: 14, lineHeight: 30 },
  linkPrimary: { fontSize: 14, lineHeight: 30, color: "#3c87f7" },
  code: { fontSize: 12, fontWeight: 700, fontFamily: Fonts.mono },
});
