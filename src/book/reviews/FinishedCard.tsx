import { StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { PartialDateField } from "@/library/PartialDateField";
import { Button } from "@/ui/Button";
import { Card } from "@/ui/Card";
import { ErrorText } from "@/ui/ErrorText";
import { StarRatingInput } from "@/ui/StarRating";
import { SwitchRow } from "@/ui/SwitchRow";
import { TextField } from "@/ui/TextField";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";

import { useBookPage } from "../bookPage";
import type { FinishedCardMode } from "./reviewOffer";

const THOUGHTS_MAX_LENGTH = 500;
const TITLES = { finished: "title", stopped: "stoppedTitle", edit: "editTitle" } as const;

/** Asks what a reader thinks of the book, and what they remember of reading it. */
export function FinishedCard({ mode }: { mode: FinishedCardMode }) {
  const { t } = useTranslation();
  const { data, review } = useBookPage();
  const { form, dates } = review;
  const { stars, thoughts, hasSpoilers, wantsToOwn } = form.values;
  // An imported review may be longer, and a phone cuts what is longer than its field.
  const maxLength = Math.max(THOUGHTS_MAX_LENGTH, data.review?.body?.length ?? 0);
  const changeDates = (changes: Parameters<NonNullable<typeof dates>["change"]>[0]) => {
    form.clearError();
    if (!form.isBusy) dates?.change(changes);
  };
  // A finished book has its review inside another card.
  const Frame = data.status === "finished" ? View : Card;

  return (
    <Frame style={styles.card}>
      <ThemedText type="smallBold" role="heading" aria-level={3}>
        {t(`book.finishedCard.${TITLES[mode]}`)}
      </ThemedText>
      {dates && (
        <View style={styles.dates}>
          <PartialDateField
            label={t("book.dates.finished")}
            parts={dates.values.finished}
            onChangeParts={(finished) => changeDates({ finished })}
            hasHint
          />
          <PartialDateField
            label={t("book.dates.started")}
            parts={dates.values.started}
            onChangeParts={(started) => changeDates({ started })}
          />
        </View>
      )}
      <View style={styles.rating}>
        <ThemedText type="small">{t("book.rating.title")}</ThemedText>
        <StarRatingInput
          value={stars}
          onChange={(next) => form.change({ stars: next })}
          testIDPrefix="finished-card"
        />
      </View>
      <TextField
        label={t("book.finishedCard.thoughts")}
        placeholder={t("book.finishedCard.thoughtsPlaceholder")}
        {...form.field("thoughts")}
        maxLength={maxLength}
        helperText={`${thoughts.length}/${maxLength}`}
        isHelperQuiet
        multiline
      />
      {thoughts.trim() !== "" && (
        <SwitchRow
          label={t("book.finishedCard.spoilers")}
          help={t("book.finishedCard.spoilersHint")}
          isOn={hasSpoilers}
          onChange={(next) => form.change({ hasSpoilers: next })}
        />
      )}
      {data.copies.length === 0 && (
        <SwitchRow
          label={t("book.finishedCard.wantToOwn")}
          isOn={wantsToOwn}
          onChange={(next) => form.change({ wantsToOwn: next })}
        />
      )}
      <ErrorText message={form.error} />
      <Button label={t("book.finishedCard.save")} onPress={form.submit} loading={form.isBusy} />
      <Button
        label={t("book.finishedCard.skip")}
        variant="secondary"
        onPress={review.close}
        disabled={form.isBusy}
      />
    </Frame>
  );
}

const styles = StyleSheet.create({
  card: { gap: Spacing.three },
  dates: { gap: Spacing.two },
  rating: { gap: Spacing.one },
});
