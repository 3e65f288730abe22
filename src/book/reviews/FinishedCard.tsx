import { useState } from "react";
import { useTranslation } from "react-i18next";
import { StyleSheet, View } from "react-native";

import { PartialDateField } from "@/library/PartialDateField";
import type { MyReview } from "@/library/reviews";
import { Button } from "@/ui/Button";
import { useUnsavedChanges } from "@/ui/drafts";
import { ErrorText } from "@/ui/ErrorText";
import type { PartialDay } from "@/ui/partialDay";
import { StarRatingInput } from "@/ui/StarRating";
import { SwitchRow } from "@/ui/SwitchRow";
import { TextField } from "@/ui/TextField";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { useTheme } from "@/ui/useTheme";

import { useReadDates } from "../progress/useReadDates";
import type { FinishedCardMode } from "./reviewOffer";

const THOUGHTS_MAX_LENGTH = 500;

interface ReadDates {
  startedOn: PartialDay | null;
  finishedOn: PartialDay | null;
}

export interface FinishedCardResult {
  review: MyReview;
  wantsToOwn: boolean;
  /** Only when the card asked for them. */
  dates?: ReadDates;
}

interface FinishedCardProps {
  mode: FinishedCardMode;
  initialReview: MyReview | null;
  isOwned: boolean;
  initialWantsToOwn: boolean;
  /** The finished read, whose dates the card then asks about. */
  initialDates?: ReadDates;
  onSave: (result: FinishedCardResult) => void;
  onSkip: () => void;
  isSaving: boolean;
  /** It stands inside another card. */
  isInset: boolean;
}

/** Asks what a reader thinks of the book, and what they remember of reading it. */
export function FinishedCard(props: FinishedCardProps) {
  const { mode, initialReview, initialWantsToOwn, initialDates, isInset } = props;
  const { t } = useTranslation();
  const { border } = useTheme();
  const [stars, setStars] = useState(initialReview?.stars ?? null);
  const [thoughts, setThoughts] = useState(initialReview?.body ?? "");
  const [hasSpoilers, setHasSpoilers] = useState(initialReview?.hasSpoilers ?? false);
  const [wantsToOwn, setWantsToOwn] = useState(initialWantsToOwn);
  const dates = useReadDates(initialDates ?? { startedOn: null, finishedOn: null });

  useUnsavedChanges(
    stars !== (initialReview?.stars ?? null) ||
      thoughts !== (initialReview?.body ?? "") ||
      hasSpoilers !== (initialReview?.hasSpoilers ?? false) ||
      wantsToOwn !== initialWantsToOwn ||
      dates.isChanged,
  );

  const body = thoughts.trim() || null;

  function save() {
    const typed = initialDates && dates.check({ needsFinish: true });
    if (typed === null) return;
    props.onSave({
      review: { stars, body, hasSpoilers: hasSpoilers && body !== null },
      wantsToOwn,
      dates: typed,
    });
  }

  const titles = { finished: "title", stopped: "stoppedTitle", edit: "editTitle" } as const;
  return (
    <View style={[styles.card, !isInset && [styles.border, { borderColor: border }]]}>
      <ThemedText type="smallBold" role="heading">
        {t(`book.finishedCard.${titles[mode]}`)}
      </ThemedText>
      {initialDates && (
        <View style={styles.dates}>
          <PartialDateField label={t("book.dates.finished")} {...dates.finishedField} hasHint />
          <PartialDateField label={t("book.dates.started")} {...dates.startedField} />
          <ErrorText message={dates.message} />
        </View>
      )}
      <View style={styles.rating}>
        <ThemedText type="small">{t("book.rating.title")}</ThemedText>
        <StarRatingInput value={stars} onChange={setStars} testIDPrefix="finished-card" />
      </View>
      <TextField
        label={t("book.finishedCard.thoughts")}
        placeholder={t("book.finishedCard.thoughtsPlaceholder")}
        value={thoughts}
        onChangeText={setThoughts}
        maxLength={THOUGHTS_MAX_LENGTH}
        helperText={`${thoughts.length}/${THOUGHTS_MAX_LENGTH}`}
        multiline
      />
      {body && (
        <SwitchRow
          label={t("book.finishedCard.spoilers")}
          help={t("book.finishedCard.spoilersHint")}
          isOn={hasSpoilers}
          onChange={setHasSpoilers}
        />
      )}
      {!props.isOwned && (
        <SwitchRow
          label={t("book.finishedCard.wantToOwn")}
          isOn={wantsToOwn}
          onChange={setWantsToOwn}
        />
      )}
      <Button label={t("book.finishedCard.save")} onPress={save} loading={props.isSaving} />
      <Button
        label={t("book.finishedCard.skip")}
        variant="secondary"
        onPress={props.onSkip}
        disabled={props.isSaving}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  card: { gap: Spacing.three },
  border: { borderWidth: 1, borderRadius: Spacing.two, padding: Spacing.three },
  dates: { gap: Spacing.two },
  rating: { gap: Spacing.one },
});
