/*
 * Lets the reader mark the details that are wrong, in one group for their edition and one for the
 * book. Picking a copy or tapping a chip calls the correction object, which holds the choice, so
 * both groups add to one list of fields. What is shown depends on how many copies are known,
 * whether the edition is reviewed and whether the data has loaded.
 */
import { StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { ButtonRow } from "@/ui/ButtonRow";
import { Chip } from "@/ui/Chip";
import { ChipChoice } from "@/ui/ChipChoice";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";

import { BOOK_FIELDS, type CorrectionField, EDITION_FIELDS } from "./correctionRules";
import type { Correction } from "./useCorrection";
import { useCorrectionTexts } from "./useCorrectionTexts";
import { WaitingNotice } from "./WaitingNotice";

/** Which details are wrong, and on which of the reader's copies. */
export function PickStep({ correction }: { correction: Correction }) {
  const { t } = useTranslation();
  const { describeEdition } = useCorrectionTexts();
  // The choice of a copy appears from two copies on, and waits for the data because its labels
  // describe the editions found. The edition group needs a reviewed edition; without one a hint
  // explains its absence, but not before the data is there, when that can't be told yet.
  const { knownCopies, copyId, edition, isEditionReviewed, loaded } = correction;
  return (
    <>
      <ThemedText type="small">{t("book.corrections.intro")}</ThemedText>
      <WaitingNotice correction={correction} />
      {knownCopies.length > 1 && loaded.data && (
        <ChipChoice
          label={t("book.corrections.whichCopy")}
          labelType="smallBold"
          options={knownCopies.map(({ id }) => id)}
          nameOf={(id) => describeEdition(correction.findEdition(id))}
          value={copyId}
          onChange={correction.chooseCopy}
        />
      )}
      <ThemedText type="small" themeColor="textSecondary">
        {t("book.corrections.pickSeveral")}
      </ThemedText>
      {isEditionReviewed && (
        <View style={styles.group}>
          <View>
            <ThemedText type="smallBold">{t("book.corrections.editionGroup")}</ThemedText>
            <ThemedText type="small" themeColor="textSecondary">
              {describeEdition(edition)}
            </ThemedText>
          </View>
          <FieldChips fields={EDITION_FIELDS} correction={correction} />
        </View>
      )}
      <View style={styles.group}>
        <ThemedText type="smallBold">{t("book.corrections.bookGroup")}</ThemedText>
        <FieldChips fields={BOOK_FIELDS} correction={correction} />
      </View>
      {!isEditionReviewed && loaded.data && (
        <ThemedText type="small" themeColor="textSecondary">
          {t("book.corrections.editionHint")}
        </ThemedText>
      )}
    </>
  );
}

interface FieldChipsProps {
  fields: readonly CorrectionField[];
  correction: Correction;
}

/**
 * Keeps no selection itself: a chip is lit if its field is in the correction's list, and a tap
 * toggles it there. Several can be lit at once.
 */
function FieldChips({ fields, correction }: FieldChipsProps) {
  const { nameField } = useCorrectionTexts();
  return (
    <ButtonRow>
      {fields.map((field) => (
        <Chip
          key={field}
          label={nameField(field)}
          isSelected={correction.fields.includes(field)}
          onPress={() => correction.toggleField(field)}
        />
      ))}
    </ButtonRow>
  );
}

/**
 * Aligning to the start keeps the children at their own width instead of stretching them across
 * the group.
 */
const styles = StyleSheet.create({
  group: { alignItems: "flex-start", gap: Spacing.two },
});
