/*
 * Shows the values, photos and note of a correction for a last look before it is sent. Everything
 * comes from the correction object, and nothing is kept here: the note is written back through
 * change, and a row's edit button leads to the values step through goTo. The send button belongs
 * to the sheet around it; here the note and the edit buttons are merely locked while sending runs.
 */
import { StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { BookCover } from "@/ui/BookCover";
import { Button } from "@/ui/Button";
import { TextField } from "@/ui/TextField";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { useTheme } from "@/ui/useTheme";

import { type CorrectionField, isNoteField, MAX_NOTE_LENGTH } from "./correctionRules";
import { type Correction, VALUES_STEP_INDEX } from "./useCorrection";
import { useCorrectionTexts } from "./useCorrectionTexts";
import { WaitingNotice } from "./WaitingNotice";

/** All that goes to the reviewers, on one page. */
export function CheckStep({ correction }: { correction: Correction }) {
  const { t } = useTranslation();
  // The tiles follow photoKinds, not photos, so a kind without a picture still gets its named
  // tile, with no URL for the cover.
  const { fields, photoKinds, photos, note, change, isSending } = correction;
  return (
    <>
      <WaitingNotice correction={correction} />
      <View>
        {fields.map((field) => (
          <ValueRow key={field} field={field} correction={correction} />
        ))}
      </View>
      {photoKinds.length > 0 && (
        <View style={styles.photos}>
          {photoKinds.map((kind) => (
            <View key={kind} style={styles.photo}>
              <BookCover
                url={photos[kind]?.uri}
                title={t(`book.corrections.photos.${kind}`)}
                width={64}
              />
              <ThemedText type="small" themeColor="textSecondary" aria-hidden style={styles.name}>
                {t(`book.corrections.photos.${kind}`)}
              </ThemedText>
            </View>
          ))}
        </View>
      )}
      <TextField
        label={t("book.corrections.note")}
        value={note}
        onChangeText={(text) => change({ note: text })}
        maxLength={MAX_NOTE_LENGTH}
        multiline
        readOnly={isSending}
      />
    </>
  );
}

interface ValueRowProps {
  field: CorrectionField;
  correction: Correction;
}

/**
 * Writes old and new side by side where the catalog has a value: 320 and 336 pages go into the
 * text as from and to. Otherwise the new value stands alone.
 */
function ValueRow({ field, correction }: ValueRowProps) {
  const { t } = useTranslation();
  const { border } = useTheme();
  const { nameField, writeValue } = useCorrectionTexts();
  const { current, values, isSending, goTo } = correction;
  // Note fields have no entry in current. They end up as null, just like a field that the catalog
  // leaves empty, and both show the new text without a "from".
  const before = isNoteField(field) ? null : current[field];
  // An empty text, as for a subtitle that is to be removed, would leave a blank in the row, so a
  // phrase for "no value" takes its place.
  const write = (value: Parameters<typeof writeValue>[1]) =>
    writeValue(field, value) || t("book.corrections.noValue");
  // The values can be absent as a whole, and then the row shows that phrase too.
  const after = write(values?.[field]);
  return (
    <View style={[styles.row, { borderBottomColor: border }]}>
      <View style={styles.value}>
        <ThemedText type="small" themeColor="textSecondary">
          {nameField(field)}
        </ThemedText>
        <ThemedText>
          {before === null
            ? after
            : t("book.corrections.change", { from: write(before), to: after })}
        </ThemedText>
      </View>
      <Button
        label={t("book.corrections.edit")}
        accessibilityLabel={t("book.corrections.editLabel", { field: nameField(field) })}
        variant="ghost"
        size="small"
        onPress={() => goTo(VALUES_STEP_INDEX)}
        disabled={isSending}
      />
    </View>
  );
}

/**
 * A tile is 24 wider than its cover of 64, which gives the name below more room.
 */
const styles = StyleSheet.create({
  row: {
    flexDirection: "row",
    alignItems: "center",
    gap: Spacing.two,
    paddingVertical: Spacing.two,
    borderBottomWidth: StyleSheet.hairlineWidth,
  },
  value: { flex: 1 },
  photos: { flexDirection: "row", flexWrap: "wrap", gap: Spacing.three },
  photo: { width: 88, gap: Spacing.one },
  name: { fontSize: 12, lineHeight: 16 },
});
