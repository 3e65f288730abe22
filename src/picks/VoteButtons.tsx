/*
 * Draws the two vote buttons for a candidate and reports presses through `onVote`.
 * `useQuickChoice` starts from the candidate's `my_vote` and holds the choice the buttons display,
 * while the counts are read straight from `candidate`. A failed vote's message appears below the
 * buttons.
 */
import ThumbsDown from "lucide-react-native/icons/thumbs-down";
import ThumbsUp from "lucide-react-native/icons/thumbs-up";
import { Pressable, StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import { ErrorText } from "@/ui/ErrorText";
import { useFormatLocale } from "@/ui/formatLocale";
import { useQuickChoice } from "@/ui/hooks";
import { pressedState } from "@/ui/pressedState";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { useTheme } from "@/ui/useTheme";

import { getNextVote, type Vote } from "./mutations";
import type { ClubPickCandidate } from "./replies";

/**
 * `as const` keeps the literal types: `value` must fit `Vote`, `count` picks a number field of the
 * candidate, and `label` must be a known text key.
 */
const VOTES = [
  { value: 1, icon: ThumbsUp, count: "upvotes", label: "clubs.picks.upvote" },
  { value: -1, icon: ThumbsDown, count: "downvotes", label: "clubs.picks.downvote" },
] as const;

interface VoteButtonsProps {
  candidate: ClubPickCandidate;
  title: string;
  onVote: (vote: Vote | null) => Promise<void>;
}

/** Thumbs up and down, with what the club thinks. The reader's own vote shows while it is saved. */
export function VoteButtons({ candidate, title, onVote }: VoteButtonsProps) {
  const { t } = useTranslation();
  const locale = useFormatLocale();
  const palette = useTheme();
  // Highlight and next vote both come from `vote.value`, not `candidate.my_vote`, so a press acts
  // on what the reader sees. With 1 shown, pressing up chooses null and takes the vote back;
  // pressing down chooses -1 directly, with no step through null.
  const vote = useQuickChoice(candidate.my_vote, onVote);

  return (
    <View>
      <View style={styles.votes}>
        {VOTES.map(({ value, icon: Icon, count, label }) => {
          // At most one button matches; with a null vote neither does.
          const isMine = vote.value === value;
          // Names a theme colour, used both for the icon through `palette` and for the count
          // through `themeColor`.
          const color = isMine ? "accent" : "textSecondary";
          return (
            <Pressable
              key={value}
              role="button"
              aria-label={t(isMine ? "clubs.picks.removeVote" : label, { title })}
              {...pressedState(isMine)}
              onPress={() => vote.choose(getNextVote(vote.value, value))}
              style={({ pressed }) => [
                styles.vote,
                isMine
                  ? { backgroundColor: palette.accentSurface, borderColor: palette.accent }
                  : { borderColor: palette.border },
                pressed && styles.pressed,
              ]}
            >
              <View aria-hidden>
                <Icon size={18} color={palette[color]} />
              </View>
              <ThemedText type="smallBold" themeColor={color}>
                {candidate[count].toLocaleString(locale)}
              </ThemedText>
            </Pressable>
          );
        })}
      </View>
      <ErrorText message={vote.error} />
    </View>
  );
}

const styles = StyleSheet.create({
  votes: { flexDirection: "row", gap: Spacing.two },
  vote: {
    minWidth: 64,
    minHeight: 44,
    flexDirection: "row",
    justifyContent: "center",
    alignItems: "center",
    gap: Spacing.two,
    paddingHorizontal: Spacing.three,
    borderWidth: 1,
    borderRadius: Spacing.five,
  },
  pressed: { opacity: 0.7 },
});
