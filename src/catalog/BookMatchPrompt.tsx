import { StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { Button } from "@/ui/Button";
import { SectionHeading } from "@/ui/SectionHeading";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";

import { BookSearchRow } from "./BookSearchRow";
import { getLikelyMatchKey, type LikelyMatch } from "./likelyMatches";

interface BookMatchPromptProps {
  matches: LikelyMatch[];
  hasIsbn: boolean;
  /** The match that is being opened. */
  pickingKey: string | null;
  isAddingNew: boolean;
  onPick: (match: LikelyMatch) => void;
  onAddNew: () => void;
}

/** Asks whether the typed book is one that is known already. */
export function BookMatchPrompt({
  matches,
  hasIsbn,
  pickingKey,
  isAddingNew,
  onPick,
  onAddNew,
}: BookMatchPromptProps) {
  const { t } = useTranslation();
  return (
    <View style={styles.prompt}>
      {/* An alert, since a live region that comes together with its text isn't read out. */}
      <View role="alert" aria-live="assertive">
        <SectionHeading>{t("addBook.match.title", { count: matches.length })}</SectionHeading>
      </View>
      <ThemedText type="small" themeColor="textSecondary">
        {t(hasIsbn ? "addBook.match.introWithIsbn" : "addBook.match.intro")}
      </ThemedText>
      {matches.map((match) => {
        const key = getLikelyMatchKey(match);
        return (
          <BookSearchRow
            key={key}
            book={match.book}
            isOpening={key === pickingKey}
            onPress={() => onPick(match)}
          />
        );
      })}
      <Button
        label={t("addBook.match.addNew")}
        variant="secondary"
        loading={isAddingNew}
        disabled={pickingKey !== null}
        onPress={onAddNew}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  prompt: { gap: Spacing.three },
});
