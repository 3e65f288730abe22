import { StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";

import { CandidateOptions } from "./CandidateOptions";
import type { Vote } from "./mutations";
import { PickBook } from "./PickBook";
import type { ClubPickCandidate } from "./replies";
import type { PickPartProps } from "./useClubPicks";
import { VoteButtons } from "./VoteButtons";

interface NominationRowProps extends PickPartProps {
  candidate: ClubPickCandidate;
  onVote: (vote: Vote | null) => Promise<void>;
}

/** A book that members vote on. */
export function NominationRow({ candidate, onVote, ...part }: NominationRowProps) {
  const { t } = useTranslation();
  const { book, is_my_nomination: isMine } = candidate;
  return (
    <View>
      <View style={styles.line}>
        <View style={styles.book}>
          {book ? (
            <PickBook book={book} detail={isMine ? t("clubs.picks.yourNomination") : undefined} />
          ) : (
            <ThemedText themeColor="textSecondary">{t("clubs.unavailableBook")}</ThemedText>
          )}
        </View>
        <CandidateOptions {...part} candidate={candidate} />
      </View>
      {book && (
        <View style={styles.votes}>
          <VoteButtons candidate={candidate} title={book.title} onVote={onVote} />
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  line: { flexDirection: "row", alignItems: "center", gap: Spacing.two },
  book: { flex: 1 },
  // Under the title, beside the cover.
  votes: { paddingLeft: 44 + Spacing.three },
});
