import Ellipsis from "lucide-react-native/icons/ellipsis";
import Plus from "lucide-react-native/icons/plus";
import Vote from "lucide-react-native/icons/vote";
import { useState } from "react";
import { StyleSheet, View } from "react-native";

import { useTranslation } from "@/backend/i18n";
import type { ClubBook } from "@/clubs/clubs";
import { Button } from "@/ui/Button";
import { ButtonRow } from "@/ui/ButtonRow";
import { formatAppointment } from "@/ui/days";
import { ErrorText } from "@/ui/ErrorText";
import { useFormatLocale } from "@/ui/formatLocale";
import { IconButton } from "@/ui/IconButton";
import { LoadingOrError } from "@/ui/LoadingOrError";
import { PageCard } from "@/ui/PageCard";
import { Spacing } from "@/ui/theme";
import { ThemedText } from "@/ui/ThemedText";
import { useTheme } from "@/ui/useTheme";

import { PollMenu } from "./PollMenu";
import { PollOptionRow } from "./PollOptionRow";
import { canSeePollCounts, getPollWinners } from "./pollRules";
import { describePollResult } from "./pollResult";
import type { ClubPoll } from "./polls";
import type { ClubPollState } from "./useClubPoll";
import { type PollChanges, type PollEvents, usePollChanges } from "./usePollChanges";

interface ClubPollCardProps extends Omit<PollEvents, "onTried"> {
  clubId: string;
  /** Read by the page, which knows it before it shows anything. */
  state: ClubPollState;
  isStaff: boolean;
  /** The club's, to name the one that was added from the poll. */
  books: ClubBook[];
}

/** Where members choose the club's next book; nothing in a club without a poll. */
export function ClubPollCard({ clubId, state, isStaff, books, ...events }: ClubPollCardProps) {
  const { poll, error, reload, tellChange } = state;
  const changes = usePollChanges(clubId, { ...events, onTried: tellChange });
  return (
    <>
      {poll && <Poll key={poll.id} {...{ poll, isStaff, books, changes }} />}
      {error && <LoadingOrError error={error} onRetry={() => void reload()} />}
      {/* What became of a poll that is no longer there. */}
      {!poll && !error && <ErrorText message={changes.error} />}
    </>
  );
}

interface PollProps {
  poll: ClubPoll;
  isStaff: boolean;
  books: ClubBook[];
  changes: PollChanges;
}

function Poll({ poll, isStaff, books, changes }: PollProps) {
  const { t } = useTranslation();
  const [isMenuOpen, setIsMenuOpen] = useState(false);
  const winners = poll.isOpen ? [] : getPollWinners(poll);
  const [winner] = winners;
  const isTie = winners.length > 1;
  const canAdd = isStaff && !poll.isOpen && !poll.addedClubBookId;
  const secretHint = poll.myOptionId ? null : t("clubs.polls.secretHint");
  const note = poll.isOpen ? secretHint : describePollResult(poll, isStaff, books, t);

  return (
    <PageCard>
      <PollHead
        poll={poll}
        onOptions={
          isStaff
            ? () => {
                changes.clearError();
                setIsMenuOpen(true);
              }
            : null
        }
        isBusy={changes.isBusy}
      />
      <View
        {...(poll.isOpen && {
          role: "radiogroup",
          "aria-label": t("clubs.polls.question"),
        })}
        style={styles.options}
      >
        {poll.options.map((option) => (
          <PollOptionRow
            key={option.id}
            option={option}
            poll={poll}
            hasCounts={canSeePollCounts(poll)}
            isBusy={changes.isBusy}
            isSending={option.id === changes.sentOptionId}
            isWinner={winners.includes(option)}
            onVote={() => void changes.vote(poll.id, option.id)}
            addLabel={canAdd && isTie ? t("clubs.polls.addThis") : null}
            onAdd={() => void changes.addWinner(poll.id, option.workId)}
          />
        ))}
      </View>
      {/* It stands before its text comes, so that the result is read out. */}
      <View aria-live="polite" style={!note && styles.empty}>
        <ThemedText
          type={poll.isOpen ? "small" : "default"}
          themeColor={poll.isOpen ? "textSecondary" : "text"}
          style={!poll.isOpen && styles.result}
        >
          {note}
        </ThemedText>
      </View>
      {canAdd && winner && !isTie && (
        <ButtonRow>
          <Button
            label={t("clubs.polls.addWinner")}
            icon={Plus}
            size="small"
            loading={changes.isBusy}
            onPress={() => void changes.addWinner(poll.id, winner.workId)}
          />
        </ButtonRow>
      )}
      {isMenuOpen ? (
        <PollMenu poll={poll} changes={changes} onClose={() => setIsMenuOpen(false)} />
      ) : (
        <ErrorText message={changes.error} />
      )}
    </PageCard>
  );
}

interface PollHeadProps {
  poll: ClubPoll;
  /** Null for who can't change the poll. */
  onOptions: (() => void) | null;
  isBusy: boolean;
}

function PollHead({ poll, onOptions, isBusy }: PollHeadProps) {
  const { t } = useTranslation();
  const { accent } = useTheme();
  const when = formatAppointment(poll.closedAt ?? poll.closesAt, useFormatLocale());
  const { isOpen, voterCount: count, memberCount: members } = poll;
  return (
    <View>
      <View style={styles.line}>
        <View aria-hidden>
          <Vote size={24} color={accent} />
        </View>
        <ThemedText type="subtitle" role="heading" aria-level={2} style={styles.title}>
          {t(isOpen ? "clubs.polls.question" : "clubs.polls.closedTitle")}
        </ThemedText>
        {onOptions && (
          <IconButton
            icon={Ellipsis}
            label={t("clubs.polls.options")}
            onPress={onOptions}
            disabled={isBusy}
            isPlain
          />
        )}
      </View>
      <ThemedText type="small" themeColor="textSecondary">
        {isOpen
          ? t("clubs.polls.openMeta", { when, count, members })
          : t("clubs.polls.closedMeta", { when, count })}
      </ThemedText>
    </View>
  );
}

const styles = StyleSheet.create({
  line: { minHeight: 44, flexDirection: "row", alignItems: "center", gap: Spacing.two },
  title: { flex: 1, fontSize: 21, lineHeight: 28 },
  options: { gap: Spacing.one },
  result: { fontWeight: 700 },
  empty: { position: "absolute" },
});
