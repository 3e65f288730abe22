import { useState } from "react";
import { View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { Button } from "@/ui/Button";
import { ButtonRow } from "@/ui/ButtonRow";
import { ErrorText } from "@/ui/ErrorText";
import { PageCard } from "@/ui/PageCard";
import { ThemedText } from "@/ui/ThemedText";

import type { ImportReviewRow } from "../imports";
import { CandidateRow } from "./CandidateRow";
import { FileDetails } from "./FileDetails";

interface ReviewRowProps {
  row: ImportReviewRow;
  /** It is being settled. */
  isBusy: boolean;
  disabled: boolean;
  error: string | null;
  onChoose: (olWorkId: string) => void;
  onSkip: () => void;
}

/** A book of the file beside the books that it may be. */
export function ReviewRow({ row, isBusy, disabled, error, ...props }: ReviewRowProps) {
  const { t } = useTranslation();
  const [chosenId, setChosenId] = useState<string | null>(null);
  const note = row.status === "needs_review" ? null : row.status;

  return (
    <PageCard>
      <View>
        <ThemedText type="smallBold">{row.title}</ThemedText>
        {row.author && (
          <ThemedText type="small" themeColor="textSecondary">
            {row.author}
          </ThemedText>
        )}
      </View>
      <FileDetails details={row.fromFile} />
      {note && (
        <ThemedText type="small" themeColor="textSecondary">
          {t(note === "failed" ? "imports.review.failed" : "imports.review.notFound")}
        </ThemedText>
      )}
      {row.candidates.map((candidate) => (
        <CandidateRow
          key={candidate.olWorkId}
          candidate={candidate}
          isBusy={isBusy && candidate.olWorkId === chosenId}
          disabled={disabled}
          onChoose={() => {
            setChosenId(candidate.olWorkId);
            props.onChoose(candidate.olWorkId);
          }}
        />
      ))}
      <ErrorText message={error} />
      <ButtonRow>
        <Button
          label={t("imports.review.skip")}
          accessibilityLabel={t("imports.review.skipLabel", { title: row.title })}
          variant="ghost"
          size="small"
          loading={isBusy && chosenId === null}
          disabled={disabled}
          onPress={() => {
            setChosenId(null);
            props.onSkip();
          }}
        />
      </ButtonRow>
    </PageCard>
  );
}
