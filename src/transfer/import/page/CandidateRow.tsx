/*
 * Shows one candidate book with its cover, up to two lines of details and a button to choose it.
 * The lines are built once and used twice: as visible text, and joined into the button's
 * accessibility label. The component keeps no state of its own; the parent says whether it is busy
 * or disabled and handles the choice.
 */
import { StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { joinParts } from "@/backend/text";
import { BookLine } from "@/ui/BookLine";
import { Button } from "@/ui/Button";
import { useCounted } from "@/ui/formatLocale";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";

import type { ImportCandidate } from "../imports";

interface CandidateRowProps {
  candidate: ImportCandidate;
  /** It is being chosen. */
  isBusy: boolean;
  /**
   * Separate from isBusy, so a row can be locked without showing the loading state itself.
   */
  disabled: boolean;
  onChoose: () => void;
}

/** A book that a row of the file may mean. */
export function CandidateRow({ candidate, isBusy, disabled, onChoose }: CandidateRowProps) {
  const { t } = useTranslation();
  const counted = useCounted();
  const { title, year, editionCount, pageCount } = candidate;
  const authors = candidate.authors.join(", ");

  const byline = joinParts(authors, year?.toString());
  // An unknown count is null and goes in as false, which leaves its text out.
  const counts = joinParts(
    editionCount !== null && t("imports.review.editions", counted(editionCount)),
    pageCount !== null && t("imports.review.pages", counted(pageCount)),
  );
  // The combined phrase is used only when both parts have text. With no authors or year but a
  // known page count, details is just the counts; with neither it is empty, and the button's label
  // falls back to the title alone.
  const details =
    byline && counts ? t("imports.review.details", { byline, counts }) : byline || counts;

  // The visible label is the same for every candidate, so the accessibility label adds the title
  // and details to tell the buttons apart.
  return (
    <BookLine title={title} titleLines={3} coverUrl={candidate.coverUrl} coverWidth={48}>
      {[byline, counts].map(
        (line) =>
          line !== "" && (
            <ThemedText key={line} type="small" themeColor="textSecondary">
              {line}
            </ThemedText>
          ),
      )}
      <View style={styles.choose}>
        <Button
          label={t("imports.review.choose")}
          accessibilityLabel={
            details
              ? t("imports.review.chooseLabelWithDetails", { title, details })
              : t("imports.review.chooseLabel", { title })
          }
          variant="secondary"
          size="small"
          loading={isBusy}
          disabled={disabled}
          onPress={onChoose}
        />
      </View>
    </BookLine>
  );
}

const styles = StyleSheet.create({
  choose: { alignSelf: "flex-start", marginTop: Spacing.one },
});
