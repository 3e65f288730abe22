import Plus from "lucide-react-native/icons/plus";
import { Pressable, StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { BookLine } from "@/ui/BookLine";
import { Button } from "@/ui/Button";
import { LoadingIndicator } from "@/ui/LoadingIndicator";
import { PickMark } from "@/ui/PickMark";
import { ProgressBar } from "@/ui/ProgressBar";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { useDimmed } from "@/ui/useDimmed";

import { getPollShare } from "./pollRules";
import type { ClubPoll, ClubPollOption } from "./polls";

interface PollOptionRowProps {
  option: ClubPollOption;
  poll: ClubPoll;
  hasCounts: boolean;
  isBusy: boolean;
  /** The reader's vote for it is on its way. */
  isSending: boolean;
  isWinner: boolean;
  onVote: () => void;
  /** For staff who choose among several winners. */
  addLabel: string | null;
  onAdd: () => void;
}

/** A book on the ballot: a choice while the poll is open, and its result afterwards. */
export function PollOptionRow({
  option,
  poll,
  hasCounts,
  isBusy,
  isSending,
  isWinner,
  onVote,
  addLabel,
  onAdd,
}: PollOptionRowProps) {
  const { t } = useTranslation();
  const isDimmed = useDimmed(isBusy);
  const { title, coverUrl } = option;
  const authors = option.authors.join(", ");
  const count = hasCounts ? t("clubs.polls.votes", { count: option.votes ?? 0 }) : null;
  const isMine = poll.myOptionId === option.id;
  const line = { title, author: authors, coverUrl, coverWidth: 40 };

  const result = count && (
    <View style={styles.result}>
      <View style={styles.counts}>
        <ThemedText type="smallBold" themeColor={isWinner ? "accent" : "textSecondary"}>
          {count}
        </ThemedText>
        {isMine && (
          <ThemedText type="smallBold" themeColor="accent">
            {t("clubs.polls.yourVote")}
          </ThemedText>
        )}
      </View>
      <ProgressBar
        percent={getPollShare(option, poll) * 100}
        label={t("clubs.polls.shareLabel", { title })}
        isThin
      />
    </View>
  );

  if (!poll.isOpen) {
    return (
      <View style={styles.row}>
        <BookLine {...line}>
          {result}
          {addLabel && isWinner && (
            // Beside the bar it would make it shorter than those of the other books.
            <View style={styles.add}>
              <Button
                label={addLabel}
                accessibilityLabel={t("clubs.polls.addThisLabel", { title })}
                icon={Plus}
                variant="secondary"
                size="small"
                disabled={isBusy}
                onPress={onAdd}
              />
            </View>
          )}
        </BookLine>
      </View>
    );
  }
  return (
    <Pressable
      role="radio"
      aria-label={[title, authors, count].filter(Boolean).join(", ")}
      accessibilityHint={isMine ? undefined : t("clubs.polls.voteHint")}
      aria-checked={isMine}
      aria-disabled={isBusy}
      aria-busy={isSending}
      disabled={isBusy}
      onPress={() => {
        if (!isMine) onVote();
      }}
      style={({ pressed }) => [styles.row, (pressed || isDimmed) && styles.pressed]}
    >
      <BookLine
        {...line}
        end={
          <View style={styles.mark} aria-hidden>
            {isSending ? <LoadingIndicator /> : <PickMark isPicked={isMine} />}
          </View>
        }
      >
        {result}
      </BookLine>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  row: {
    // Wider than the text, so that a pointer's shade or a focus ring doesn't touch it.
    marginHorizontal: -Spacing.two,
    padding: Spacing.two,
    borderRadius: Spacing.two,
  },
  pressed: { opacity: 0.7 },
  result: { gap: Spacing.one, marginTop: Spacing.half },
  counts: { flexDirection: "row", flexWrap: "wrap", columnGap: Spacing.two },
  add: { flexDirection: "row", marginTop: Spacing.two },
  mark: { width: 24, height: 24 },
});
