/*
 * Draws one entry for each chosen field: chips for the format, a text field for the rest. Whatever
 * is typed or picked goes as text into the correction's texts, to be parsed by the rules and not
 * here. Next to an entry stands what the catalog says now, except for the fields in which the
 * reader describes a problem.
 */
import { StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { BOOK_FORMATS, toBookFormat } from "@/library/formats";
import { ChipChoice } from "@/ui/ChipChoice";
import { TextField, type TextFieldProps } from "@/ui/TextField";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";

import { type CorrectionField, isNoteField, TEXT_LIMITS, toEntryText } from "./correctionRules";
import type { Correction } from "./useCorrection";
import { useCorrectionTexts } from "./useCorrectionTexts";

/**
 * Five characters fit the longest year pattern that the rules read. This limits typing but doesn't
 * check the value: 99999 can be entered and is refused when the values are built.
 */
const NUMBER: Partial<TextFieldProps> = { keyboardType: "number-pad", maxLength: 5 };

/** How each field is typed; the limits are those of the rules. */
const INPUTS: Record<Exclude<CorrectionField, "format">, Partial<TextFieldProps>> = {
  page_count: NUMBER,
  published_year: NUMBER,
  first_published_year: NUMBER,
  publisher: { maxLength: TEXT_LIMITS.publisher },
  edition_title: { maxLength: TEXT_LIMITS.edition_title },
  title: { maxLength: TEXT_LIMITS.title },
  subtitle: { maxLength: TEXT_LIMITS.subtitle },
  // Room for the most names at their longest, and their line ends
  authors: { maxLength: 4200, multiline: true, autoCapitalize: "words" },
  description: { maxLength: TEXT_LIMITS.description, multiline: true },
  genres: { maxLength: TEXT_LIMITS.genres, multiline: true },
};

/** What the chosen details should say, or what is wrong with them. */
export function ValuesStep({ correction }: { correction: Correction }) {
  // The entries follow the order in which the correction lists its fields. The format is split off
  // because it has no place in INPUTS.
  return correction.fields.map((field) =>
    field === "format" ? (
      <FormatEntry key={field} correction={correction} />
    ) : (
      <TextEntry key={field} field={field} correction={correction} />
    ),
  );
}

interface TextEntryProps {
  field: Exclude<CorrectionField, "format">;
  correction: Correction;
}

/**
 * Gives a plain text field, or one under a heading of its own where the field needs an explanation
 * first.
 */
function TextEntry({ field, correction }: TextEntryProps) {
  const { t } = useTranslation();
  const { nameField } = useCorrectionTexts();
  const describeCurrent = useCurrentValue(correction);
  const { texts, change } = correction;
  // Doubles as a flag and as part of the translation key, as in "authorsHint".
  const hint = field === "authors" || field === "subtitle" ? field : null;
  // With a hint the name is drawn above the input, so the field's own label is hidden to avoid
  // showing it twice. An untouched entry is shown as empty text, not as the catalog's value, which
  // stays in the helper text.
  const input = (
    <TextField
      {...INPUTS[field]}
      label={isNoteField(field) ? t(`book.corrections.notePrompt.${field}`) : nameField(field)}
      hideLabel={hint !== null}
      value={texts[field] ?? ""}
      onChangeText={(text) => change({ texts: { ...texts, [field]: text } })}
      helperText={describeCurrent(field)}
    />
  );
  if (!hint) return input;
  return (
    <View style={styles.entry}>
      <View>
        <ThemedText type="small">{nameField(field)}</ThemedText>
        <ThemedText type="small" themeColor="textSecondary">
          {t(`book.corrections.${hint}Hint`)}
        </ThemedText>
      </View>
      {input}
    </View>
  );
}

/**
 * The picked format is stored in texts like a typed entry, and toBookFormat reads it back to light
 * the right chip.
 */
function FormatEntry({ correction }: { correction: Correction }) {
  const { t } = useTranslation();
  const { nameField } = useCorrectionTexts();
  const describeCurrent = useCurrentValue(correction);
  const { texts, change } = correction;
  return (
    <View style={styles.entry}>
      <View>
        <ThemedText type="small">{nameField("format")}</ThemedText>
        <ThemedText type="small" themeColor="textSecondary">
          {describeCurrent("format")}
        </ThemedText>
      </View>
      <ChipChoice
        label={nameField("format")}
        options={BOOK_FORMATS}
        nameOf={(format) => t(`book.format.${format}`)}
        value={toBookFormat(texts.format)}
        onChange={(format) => change({ texts: { ...texts, format } })}
      />
    </View>
  );
}

/** Says what the catalog has for a field; nothing where that isn't typed anew. */
function useCurrentValue({ current }: Correction) {
  // The hooks run once here, and the function returned can then be called for a field in the
  // middle of rendering.
  const { t } = useTranslation();
  const { writeValue } = useCorrectionTexts();
  return (field: CorrectionField): string | null => {
    // There is no current value to look up for these.
    if (isNoteField(field)) return null;
    const value = current[field];
    // Authors are shown one to a line, the way they are to be typed. A missing value gives an
    // empty text and so the phrase for "nothing there".
    const text = field === "authors" ? toEntryText(value) : writeValue(field, value);
    return text
      ? t("book.corrections.currentValue", { value: text })
      : t("book.corrections.noCurrentValue");
  };
}

const styles = StyleSheet.create({
  entry: { gap: Spacing.two },
});
