import { type ReactNode, type Ref, useImperativeHandle, useRef } from "react";
import { StyleSheet, TextInput, type TextInputProps, type TextStyle, View } from "react-native";

import { toPlainDigits } from "@/backend/text";

import type { IconComponent } from "./Button";
import { scaleFontMetrics, useTextScale } from "./displayPreferences";
import { areBrandFontsLoaded, BODY_FONT } from "./fonts";
import { useIsOnRaisedSurface } from "./raisedSurface";
import { Spacing } from "./theme";
import { ThemedText } from "./ThemedText";
import { useDimmed } from "./useDimmed";
import { useGrowth } from "./useGrowth";
import { useTheme } from "./useTheme";

const TONE_COLORS = { neutral: "textSecondary", success: "success", danger: "danger" } as const;

export interface TextFieldProps extends TextInputProps {
  label: string;
  /** The label is then only spoken. */
  hideLabel?: boolean;
  helperText?: string | null;
  helperTone?: keyof typeof TONE_COLORS;
  /** It counts letters: said after each of them it would drown what is typed. */
  isHelperQuiet?: boolean;
  icon?: IconComponent;
  /** A toggle or small button behind the text, inside the box. */
  accessory?: ReactNode;
  ref?: Ref<TextInput>;
}

export function TextField({
  label,
  hideLabel = false,
  helperText,
  helperTone = "neutral",
  isHelperQuiet = false,
  icon: Icon,
  accessory,
  style,
  testID,
  ref,
  ...props
}: TextFieldProps) {
  const field = useRef<TextInput>(null);
  useImperativeHandle(ref, () => field.current as TextInput, []);
  useGrowth(field, props.value);
  const palette = useTheme();
  const textScale = useTextScale();
  const isOnRaisedSurface = useIsOnRaisedSurface();
  const isDimmed = useDimmed(props.readOnly === true);

  const font = areBrandFontsLoaded() ? { fontFamily: BODY_FONT } : undefined;
  const inputStyle = StyleSheet.flatten<TextStyle>([
    styles.input,
    Icon && styles.inputAfterIcon,
    props.multiline && styles.severalLines,
    { color: palette.text },
    font,
    style,
  ]);

  const { onChangeText, keyboardType, inputMode } = props;
  const isNumber = /^(number|decimal)-pad$/.test(keyboardType ?? "") || inputMode === "numeric";
  function takeText(text: string) {
    if (props.readOnly) return;
    // Text copied from some PDFs holds zero characters, which the backend can't store.
    const clean = text.replaceAll("\0", "");
    onChangeText?.(isNumber ? toPlainDigits(clean) : clean);
  }
  const staysFocused = Boolean(props.onSubmitEditing) && !props.multiline;

  return (
    <View style={styles.field}>
      {!hideLabel && (
        <ThemedText type="small" testID={testID && `${testID}-label`}>
          {label}
        </ThemedText>
      )}
      <View
        style={[
          styles.box,
          { backgroundColor: isOnRaisedSurface ? palette.background : palette.backgroundElement },
          isDimmed && styles.dimmed,
        ]}
      >
        {Icon && (
          <View style={styles.icon} aria-hidden>
            <Icon size={20} color={palette.textSecondary} />
          </View>
        )}
        <TextInput
          aria-label={label}
          placeholderTextColor={palette.textSecondary}
          testID={testID}
          // What was refused can be typed anew at once. A browser knows only the second of these.
          submitBehavior={staysFocused ? "submit" : undefined}
          blurOnSubmit={staysFocused ? false : undefined}
          {...props}
          // Android takes the keyboard away from a field that is read-only, even for a moment. So one that takes text
          // only passes over what is typed.
          readOnly={props.readOnly && !onChangeText}
          ref={field}
          onChangeText={takeText}
          style={scaleFontMetrics(inputStyle, textScale)}
        />
        {accessory}
      </View>
      {Boolean(helperText) && (
        <ThemedText
          type="small"
          themeColor={TONE_COLORS[helperTone]}
          aria-live={isHelperQuiet ? undefined : "polite"}
        >
          {helperText}
        </ThemedText>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  field: { gap: Spacing.one },
  box: {
    flexDirection: "row",
    alignItems: "center",
    borderRadius: Spacing.two,
    paddingRight: Spacing.two,
  },
  dimmed: { opacity: 0.6 },
  icon: { paddingLeft: Spacing.three },
  input: {
    flex: 1,
    minWidth: 0,
    paddingVertical: Spacing.two + Spacing.one,
    paddingHorizontal: Spacing.three,
    fontSize: 16,
  },
  inputAfterIcon: { paddingLeft: Spacing.two },
  severalLines: { minHeight: 88, textAlignVertical: "top" },
});
