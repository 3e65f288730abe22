/*
 * Draws a small bordered text input whose box and font grow with the reader's display settings.
 * The border belongs to the outer view, so focus is tracked in state and passed from the input's
 * events to the border colour. The value stays with the caller, through the props handed on to the
 * input.
 */
import { useState } from "react";
import { StyleSheet, TextInput, type TextInputProps, View } from "react-native";

import { scaleFontMetrics, useTextRoom, useTextScale } from "@/ui/displayPreferences";
import { areBrandFontsLoaded, BODY_FONT } from "@/ui/fonts";
import { useTheme } from "@/ui/useTheme";

/**
 * Before scaling, like the width that is passed in.
 */
const HEIGHT = 40;

interface CompactInputProps extends Pick<
  TextInputProps,
  "value" | "onChangeText" | "keyboardType" | "maxLength" | "readOnly"
> {
  /**
   * Read out by screen readers, not shown.
   */
  label: string;
  width: number;
}

/** A box for a short number that stands in a line of text. */
export function CompactInput({ label, width, ...props }: CompactInputProps) {
  const { accent, border, text } = useTheme();
  const textScale = useTextScale();
  const textRoom = useTextRoom();
  const [isFocused, setIsFocused] = useState(false);
  return (
    // A browser draws the focus ring around what holds the input.
    <View
      style={[
        styles.box,
        { width: width * textRoom, height: HEIGHT * textRoom },
        { borderColor: isFocused ? accent : border },
      ]}
    >
      <TextInput
        {...props}
        aria-label={label}
        onFocus={() => setIsFocused(true)}
        onBlur={() => setIsFocused(false)}
        style={[
          styles.input,
          scaleFontMetrics({ fontSize: 16 }, textScale),
          areBrandFontsLoaded() && { fontFamily: BODY_FONT },
          { color: text },
        ]}
      />
    </View>
  );
}

/**
 * Without minWidth 0 a browser's own input width could push past a narrow box.
 */
const styles = StyleSheet.create({
  box: { borderWidth: 1, borderRadius: 10 },
  input: { flex: 1, minWidth: 0, paddingHorizontal: 4, paddingVertical: 0, textAlign: "center" },
});
